namespace KelvoSDK;

/// <summary>A model is one look of a character; its file is that of its latest version.</summary>
public struct CharacterModel
{
    public string? id;
    public string? name;
    public bool is_private;
    public bool is_downloadable;
    public bool is_other_users_available;
    public bool is_hearted;
    public PortraitImage portrait_image;
    public FullBodyImage full_body_image;
    public string? created_at;
    public long heart_count;
    public long download_count;
    public long usage_count;
    public long view_count;
    public string? published_at;
    public CharacterLicense license;
    public List<Tag>? tags;
    public AgeLimit age_limit;
    public Character character;
    public CharacterModelVersion latest_character_model_version;

    public readonly DateTime? CreatedAt() => ServiceDate.ParseOptional(created_at);

    public readonly DateTime? PublishedAt() => ServiceDate.ParseOptional(published_at);
}

/// <summary>This is a model with its description and its character.</summary>
public struct CharacterModelDetail
{
    public CharacterModel character_model;
    public string? description;
    public List<DescriptionFragment>? description_fragments;
    public CharacterDetail character_detail;
    public Personality? personality;
}

/// <summary>Each upload of a file makes a new version of a model.</summary>
public struct CharacterModelVersion
{
    public string? id;
    public string? created_at;
    public string? spec_version;
    public int triangle_count;
    public int mesh_count;
    public int mesh_primitive_count;
    public int mesh_primitive_morph_count;
    public int joint_count;
    public int material_count;
    public int texture_count;
    public int? original_file_size;
    public int? original_file_compressed_file_size;

    public readonly DateTime? CreatedAt() => ServiceDate.ParseOptional(created_at);
}

/// <summary>This is a model that the service recommends.</summary>
public sealed class StaffPicksCharacterModel
{
    public CharacterModel character_model;
    public string? created_at;

    public DateTime? PickupAt() => ServiceDate.ParseOptional(created_at);
}
