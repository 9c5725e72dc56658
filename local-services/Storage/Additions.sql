-- What came after the first version of the schema. Older builds use the same file and know nothing of these, so they must be able
-- to go on without them, and the version's number stays. The repair of a damaged file leaves these tables empty.

-- Where an account has signed in from before, as a hash of both.
CREATE TABLE IF NOT EXISTS KnownAddresses (Hash TEXT PRIMARY KEY, SignedInAt INTEGER NOT NULL);

CREATE INDEX IF NOT EXISTS MediaByOwner ON Media (OwnerId);
