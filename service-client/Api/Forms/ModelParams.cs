/*
 * Builds the forms that create or change characters and models: a caller fills the public fields,
 * and GetParam reads them into a new WebForm when it is called. The three structs that describe a
 * model pass images, age limit and tags through AddLook, so those form keys are spelled in one
 * place. Being structs, they are copied when handed to a call: a field set later on the caller's
 * own variable doesn't reach that copy, though arrays and lists stay shared.
 */
using KelvoSDK.Networking;

namespace KelvoSDK.Extension.Upload;

/// <summary>Describes a new character and its first model. What is null is not sent.</summary>
public struct PostCharacterModelParams(string? character_name, EnumAgeLimit? age_limit) : IHttpParam
{
    public string? character_name = character_name;
    public string? character_description;
    public byte[]? portrait_image;
    public byte[]? full_body_image;
    public EnumAgeLimit? age_limit = age_limit;
    public List<string>? tags;

    public readonly WebForm GetParam() => new WebForm()
        .Add("character_name", character_name)
        .Add("character_description", character_description)
        .AddLook(portrait_image, full_body_image, age_limit, tags);
}

/// <summary>Describes a new model of a character that exists. What is null is not sent.</summary>
public struct PostCharactersModelParams(string? name, EnumAgeLimit? age_limit) : IHttpParam
{
    public string? name = name;
    public string? description;
    public byte[]? portrait_image;
    public byte[]? full_body_image;
    public EnumAgeLimit? age_limit = age_limit;
    public List<string>? tags;

    public readonly WebForm GetParam() => new WebForm()
        .Add("name", name)
        .Add("description", description)
        .AddLook(portrait_image, full_body_image, age_limit, tags);
}

/// <summary>Changes a model and its character. What is null stays as it is.</summary>
public struct PutCharacterModelParams : IHttpParam
{
    public string? name;
    public string? description;
    public byte[]? portrait_image;
    public byte[]? full_body_image;
    public EnumAgeLimit? age_limit;
    public List<string>? tags;
    public string? character_name;
    public string? character_description;
    /// <summary>
    /// Each site has to be an absolute Uri, since AbsoluteUri throws InvalidOperationException on a
    /// relative one. A null list skips the Select and hands null to AddEach.
    /// </summary>
    public List<Uri>? character_websites;

    public readonly WebForm GetParam() => new WebForm()
        .Add("name", name)
        .Add("description", description)
        .AddLook(portrait_image, full_body_image, age_limit, tags)
        .Add("character_name", character_name)
        .Add("character_description", character_description)
        .AddEach("character_websites[]", character_websites?.Select(site => site.AbsoluteUri));
}

/// <summary>Changes a character. What is null stays as it is.</summary>
public struct PutCharacterParams : IHttpParam
{
    public string? name;
    public string? description;
    public List<Uri>? websites;

    public readonly WebForm GetParam() => new WebForm()
        .Add("name", name)
        .Add("description", description)
        .AddEach("websites[]", websites?.Select(site => site.AbsoluteUri));
}

file static class ModelForm
{
    /// <summary>
    /// The age limit goes out as the name of its enum member, so renaming a member of EnumAgeLimit
    /// changes what is sent. A null age is handed on as null rather than as text.
    /// </summary>
    public static WebForm AddLook(this WebForm form, byte[]? portrait, byte[]? fullBody, EnumAgeLimit? age, List<string>? tags) =>
        form.AddFile("portrait_image", portrait)
            .AddFile("full_body_image", fullBody)
            .Add("age_limit", age?.ToString())
            .AddEach("tags[]", tags);
}
