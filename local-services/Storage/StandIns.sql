-- Completes records that were saved from a damaged database, since pages and calls rely on what they refer to.

-- Somebody whose account is lost signs in with the same name and has it again. Until then nobody is signed in as them.
INSERT INTO Accounts
SELECT OwnerId, '', printf('1%014d', abs(random() % 100000000000000)), NULL, '', 0 FROM (
    SELECT OwnerId FROM Characters UNION SELECT OwnerId FROM Models UNION SELECT OwnerId FROM Artworks
    UNION SELECT OwnerId FROM Media UNION SELECT AccountId FROM Hearts)
WHERE OwnerId NOT IN (SELECT Id FROM Accounts);
DELETE FROM Secrets WHERE HolderId NOT IN (SELECT Id FROM Accounts WHERE Name <> '' UNION SELECT Id FROM Players);
DELETE FROM PushRegistrations WHERE PlayerId NOT IN (SELECT Id FROM Players);

INSERT INTO Characters (Id, OwnerId, Name, CreatedAt)
SELECT CharacterId, OwnerId, Name, min(CreatedAt) FROM Models
WHERE CharacterId NOT IN (SELECT Id FROM Characters) GROUP BY CharacterId;
UPDATE Models SET PortraitId = NULL WHERE PortraitId NOT IN (SELECT Id FROM Pictures);
UPDATE Models SET FullBodyId = NULL WHERE FullBodyId NOT IN (SELECT Id FROM Pictures);

-- The next publishing of the samples completes these.
UPDATE Models SET PickedAt = NULL;

INSERT INTO Artworks (Id, OwnerId, Caption, AgeLimit, CreatedAt)
SELECT ArtworkId, OwnerId, '', 'normal', unixepoch() FROM Media
WHERE ArtworkId IS NOT NULL AND ArtworkId NOT IN (SELECT Id FROM Artworks) GROUP BY ArtworkId;
INSERT INTO Media
SELECT lower(hex(randomblob(16))), OwnerId, 'none', '[]', Id, 0 FROM Artworks
WHERE Id NOT IN (SELECT ArtworkId FROM Media WHERE ArtworkId IS NOT NULL);

-- What stands behind a long text can be lost with its end.
UPDATE Models SET AgeLimit = 'normal' WHERE AgeLimit NOT IN ('normal', 'r15', 'r18');
UPDATE Artworks SET AgeLimit = 'normal' WHERE AgeLimit NOT IN ('normal', 'r15', 'r18');

-- One text that is no JSON any more would fail every list that its row is in.
UPDATE Characters SET WebsitesJson = '[]' WHERE NOT json_valid(WebsitesJson);
UPDATE Models SET TagsJson = '[]' WHERE NOT json_valid(TagsJson);
UPDATE Models SET TermsJson = '{}' WHERE NOT json_valid(TermsJson);
UPDATE Media SET ModelIdsJson = '[]' WHERE NOT json_valid(ModelIdsJson);
UPDATE Versions SET VendorTermsJson = '{}' WHERE NOT json_valid(VendorTermsJson);
UPDATE Versions SET AttachedItemsJson = '[]' WHERE NOT json_valid(AttachedItemsJson);
UPDATE Versions SET FactsJson = '{"SpecVersion":"0.0","Materials":[],"Shadings":[]}' WHERE NOT json_valid(FactsJson);
