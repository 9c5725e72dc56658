using System.Text;
using KelvoSDK.Crypt;

namespace KelvoSDK.OAuth;

/// <summary>Reads the token file. One that other services issued counts as missing.</summary>
public sealed class OAuthLoader(string file, IDecryptable decryptor)
{
    public string OAuthFile => file;

    public bool IsLoadable => File.Exists(file) && TokenIssuer.IsCurrent(file);

    /// <exception cref="OAuthLoadFailException">The file is missing, or holds no tokens.</exception>
    /// <exception cref="System.Security.Cryptography.CryptographicException">It cannot be decrypted.</exception>
    public IOAuthAccount Load()
    {
        if (!IsLoadable)
            throw new OAuthLoadFailException($"認証情報がありません: \"{file}\"");

        return OAuthAccount.FromJson(Encoding.ASCII.GetString(decryptor.DecryptBinary(File.ReadAllBytes(file))))
            ?? throw new OAuthLoadFailException("認証情報の読み込みに失敗しました");
    }

    /// <summary>There is no stored login that can be used.</summary>
    public sealed class OAuthLoadFailException(string message) : FileNotFoundException(message);
}
