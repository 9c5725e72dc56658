-- SQLite's own check does not look into texts. One that is no JSON any more fails every list that its row is in.
SELECT 'Texts in ' || Place || ' are damaged' FROM (
    SELECT 'Characters' AS Place FROM Characters WHERE NOT json_valid(WebsitesJson)
    UNION ALL SELECT 'Models' FROM Models WHERE NOT (json_valid(TagsJson) AND json_valid(TermsJson))
    UNION ALL SELECT 'Artworks' FROM Artworks WHERE AgeLimit NOT IN ('normal', 'r15', 'r18')
    UNION ALL SELECT 'Media' FROM Media WHERE NOT json_valid(ModelIdsJson)
    UNION ALL SELECT 'Versions' FROM Versions
    WHERE NOT (json_valid(FactsJson) AND json_valid(VendorTermsJson) AND json_valid(AttachedItemsJson)))
LIMIT 1;
