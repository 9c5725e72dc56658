-- This must never change, not by a column, an index or a table: the repair of a damaged file finds the tables of older files by
-- it. What is new goes into Additions.sql.

-- Times are seconds since 1970. Cursor orders a list and is what its pages are asked for by.

CREATE TABLE Accounts (
    Id TEXT PRIMARY KEY, Name TEXT NOT NULL, MakerId TEXT NOT NULL UNIQUE, PasswordHash TEXT,
    AcceptedPolicy TEXT NOT NULL, SignedInAt INTEGER NOT NULL);

CREATE TABLE Secrets (
    Hash TEXT PRIMARY KEY, Kind INTEGER NOT NULL, HolderId TEXT NOT NULL, Scopes INTEGER NOT NULL,
    RedirectUri TEXT, Challenge TEXT, ExpiresAt INTEGER NOT NULL);
CREATE INDEX SecretsByExpiry ON Secrets (ExpiresAt);

CREATE TABLE Pictures (Id TEXT PRIMARY KEY, Width INTEGER NOT NULL, Height INTEGER NOT NULL, ContentType TEXT NOT NULL);

CREATE TABLE Characters (
    Cursor INTEGER PRIMARY KEY AUTOINCREMENT, Id TEXT NOT NULL UNIQUE, OwnerId TEXT NOT NULL REFERENCES Accounts (Id),
    Name TEXT NOT NULL, Description TEXT NOT NULL DEFAULT '', WebsitesJson TEXT NOT NULL DEFAULT '[]',
    CreatedAt INTEGER NOT NULL);
CREATE INDEX CharactersByOwner ON Characters (OwnerId);

CREATE TABLE Models (
    Cursor INTEGER PRIMARY KEY AUTOINCREMENT, Id TEXT NOT NULL UNIQUE, OwnerId TEXT NOT NULL REFERENCES Accounts (Id),
    CharacterId TEXT NOT NULL REFERENCES Characters (Id), Name TEXT NOT NULL, Description TEXT NOT NULL DEFAULT '',
    PortraitId TEXT REFERENCES Pictures (Id), FullBodyId TEXT REFERENCES Pictures (Id),
    AgeLimit TEXT NOT NULL DEFAULT 'normal', TagsJson TEXT NOT NULL DEFAULT '[]', TermsJson TEXT NOT NULL DEFAULT '{}',
    CreatedAt INTEGER NOT NULL, PublishedAt INTEGER, PickedAt INTEGER,
    DownloadCount INTEGER NOT NULL DEFAULT 0, UsageCount INTEGER NOT NULL DEFAULT 0, ViewCount INTEGER NOT NULL DEFAULT 0);
CREATE INDEX ModelsByOwner ON Models (OwnerId);
CREATE INDEX ModelsByCharacter ON Models (CharacterId);

CREATE TABLE Versions (
    Cursor INTEGER PRIMARY KEY AUTOINCREMENT, Id TEXT NOT NULL UNIQUE, ModelId TEXT NOT NULL REFERENCES Models (Id),
    Size INTEGER NOT NULL, FactsJson TEXT NOT NULL, VendorTermsJson TEXT NOT NULL, AttachedItemsJson TEXT NOT NULL,
    IsDownloadProtected INTEGER NOT NULL, IsForbiddenToOthers INTEGER NOT NULL, CreatedAt INTEGER NOT NULL);
CREATE INDEX VersionsByModel ON Versions (ModelId);

CREATE TABLE Hearts (
    Cursor INTEGER PRIMARY KEY AUTOINCREMENT, AccountId TEXT NOT NULL REFERENCES Accounts (Id),
    ModelId TEXT NOT NULL REFERENCES Models (Id), UNIQUE (AccountId, ModelId));
CREATE INDEX HeartsByModel ON Hearts (ModelId);

-- A model with what follows from its latest version. Terms that the uploading program fixed hold over the owner's.
CREATE VIEW ModelsNow AS
SELECT Models.*, Versions.Id AS VersionId,
    json_patch(TermsJson, coalesce(VendorTermsJson, '{}')) AS TermsInForceJson,
    PublishedAt IS NOT NULL AND IsForbiddenToOthers IS 0 AS IsOpenToOthers,
    PublishedAt IS NOT NULL AND IsForbiddenToOthers IS 0 AND IsDownloadProtected IS 0 AS IsDownloadable,
    (SELECT count(*) FROM Hearts WHERE ModelId = Models.Id) AS HeartCount
FROM Models LEFT JOIN Versions ON Versions.Cursor = (SELECT max(Cursor) FROM Versions WHERE ModelId = Models.Id);

CREATE VIEW CharactersNow AS
SELECT *, (SELECT min(PublishedAt) FROM Models WHERE CharacterId = Characters.Id) AS PublishedAt FROM Characters;

CREATE TABLE Licenses (
    Id TEXT PRIMARY KEY, HolderId TEXT NOT NULL REFERENCES Accounts (Id), ModelId TEXT NOT NULL REFERENCES Models (Id),
    VersionId TEXT NOT NULL REFERENCES Versions (Id), IsMultiplay INTEGER NOT NULL, ExpiresAt INTEGER NOT NULL);

CREATE TABLE Tags (Cursor INTEGER PRIMARY KEY AUTOINCREMENT, Name TEXT NOT NULL UNIQUE COLLATE NOCASE);

CREATE TABLE Contests (
    Cursor INTEGER PRIMARY KEY AUTOINCREMENT, Slug TEXT NOT NULL UNIQUE, Name TEXT NOT NULL,
    StartAt INTEGER NOT NULL, EndAt INTEGER NOT NULL, PictureId TEXT REFERENCES Pictures (Id));

CREATE TABLE Artworks (
    Cursor INTEGER PRIMARY KEY AUTOINCREMENT, Id TEXT NOT NULL UNIQUE, OwnerId TEXT NOT NULL REFERENCES Accounts (Id),
    Caption TEXT NOT NULL, AgeLimit TEXT NOT NULL, ContestSlug TEXT REFERENCES Contests (Slug), CaptureApplicationId TEXT,
    ViewCount INTEGER NOT NULL DEFAULT 0, CreatedAt INTEGER NOT NULL);
CREATE INDEX ArtworksByOwner ON Artworks (OwnerId);

CREATE TABLE Media (
    Id TEXT PRIMARY KEY, OwnerId TEXT NOT NULL REFERENCES Accounts (Id), PictureId TEXT NOT NULL REFERENCES Pictures (Id),
    ModelIdsJson TEXT NOT NULL, ArtworkId TEXT REFERENCES Artworks (Id), Position INTEGER);
CREATE INDEX MediaByArtwork ON Media (ArtworkId);

CREATE TABLE Players (
    Id TEXT PRIMARY KEY, CustomIdHash TEXT NOT NULL UNIQUE, CampaignFlagAt INTEGER,
    IgnoresPush INTEGER NOT NULL DEFAULT 0);

CREATE TABLE PushRegistrations (DeviceToken TEXT PRIMARY KEY, PlayerId TEXT NOT NULL REFERENCES Players (Id));

PRAGMA user_version = 1;
