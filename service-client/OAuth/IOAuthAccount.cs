using KelvoSDK.Crypt;

namespace KelvoSDK.OAuth;

/// <summary>Holds the tokens of a login.</summary>
public interface IOAuthAccount
{
    string AccessToken { get; }

    string TokenType { get; }

    string RefreshToken { get; }

    string Scope { get; }

    /// <summary>The access token's life in seconds.</summary>
    long ExpiresIn { get; }

    /// <summary>Seconds since 1970 in UTC.</summary>
    long CreatedAt { get; }

    DateTime CreatedAtDateTime { get; }

    DateTime ExpiresAtDateTime { get; }

    bool IsExpired { get; }

    /// <summary>Writes the token file, for its owner alone, as issued by the services that are in use now.</summary>
    void Save(string path, IEncryptable encryptor);
}
