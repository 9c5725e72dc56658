/*
 * Reads small JSON texts through ServiceJson, or fills a record by hand, and checks what the
 * records' methods and properties make of the raw values. Words are matched exactly, case
 * included, and an unknown one falls back to a fixed answer. The tests share no state.
 */
namespace KelvoSDK.Tests;

public sealed class RecordTests
{
    [Theory]
    [InlineData("allow", "ok ok ng ok ng ok ok noneed")]
    [InlineData("everyone", "ng ng ok ng ng ng ng noneed")]
    [InlineData("default", "notset notset notset notset notset notset notset notset")]
    [InlineData("profit", "ng ng ng ng profit ng ng noneed")]
    [InlineData("nonprofit", "ng ng ng ng nonprofit ng ng noneed")]
    [InlineData("necessary", "ng ng ng ng ng ng ng need")]
    [InlineData("Allow", "ng ng ng ng ng ng ng noneed")]
    public void Each_term_of_use_knows_its_own_words(string word, string meanings)
    {
        Assert.Equal(meanings, string.Join(
            ' ',
            With("modification").WhatModification(),
            With("redistribution").WhatRedistribution(),
            With("characterization_allowed_user").WhatCanUseAvatar(),
            With("corporate_commercial_use").WhatCanUseCorporateCommercial(),
            With("personal_commercial_use").WhatCanUsePersonalCommercial(),
            With("sexual_expression").WhatCanUseSexuality(),
            With("violent_expression").WhatCanUseViolence(),
            With("credit").WhatShowCredit()));

        // The word goes in under one key at a time, so a row's eight answers come from eight
        // separate licenses, in the order of the calls above.
        CharacterLicense With(string key) => ServiceJson.Read<CharacterLicense>($$"""{"{{key}}":"{{word}}"}""");
    }

    [Theory]
    [InlineData("ladylike", PersonalityName.LadyLike)]
    [InlineData("LadyLike", PersonalityName.Standard)]
    [InlineData(null, PersonalityName.Standard)]
    public void A_personality_is_known_by_its_name_in_lower_case(string? name, PersonalityName expected) =>
        Assert.Equal(expected, new Personality { name = name }.PersonalityName);

    [Fact]
    public void What_a_reply_leaves_out_stays_absent_and_dates_become_local()
    {
        var model = ServiceJson.Read<CharacterModel>(
            """{"ID":"x","tags":null,"created_at":"2026-01-02T09:00:00+09:00","published_at":""}""");
        // 09:00 at +09:00 is 00:00 UTC; expecting its local form keeps the test independent of the
        // machine's time zone.
        Assert.Equal(new DateTime(2026, 1, 2, 0, 0, 0, DateTimeKind.Utc).ToLocalTime(), model.CreatedAt());
        // The version is missing from the JSON, yet reading a field through it must give null and
        // not throw.
        Assert.All<object?>(
            [model.id, model.tags, model.PublishedAt(), model.latest_character_model_version.original_file_size], Assert.Null);
    }
}
