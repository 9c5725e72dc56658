using System.Security.Cryptography;
using Org.BouncyCastle.Crypto;
using Org.BouncyCastle.Crypto.Engines;
using Org.BouncyCastle.Crypto.Modes;
using Org.BouncyCastle.Crypto.Paddings;
using Org.BouncyCastle.Crypto.Parameters;

namespace KelvoSDK.Crypt;

/// <summary>Encrypts bytes.</summary>
public interface IEncryptable
{
    byte[] EncryptBinary(byte[] plain);
}

/// <summary>Decrypts bytes.</summary>
public interface IDecryptable
{
    /// <exception cref="CryptographicException">The password is wrong, or the bytes are damaged.</exception>
    byte[] DecryptBinary(byte[] encrypted);
}

/// <summary>Does both.</summary>
public interface ICryptable : IEncryptable, IDecryptable;

/// <summary>
/// The token file is a salt, an IV, and Rijndael in CBC mode with a block of 256 bits, which the runtime's AES lacks. The
/// way from password to key is part of that format.
/// </summary>
public sealed class RijndaelEncryption(string password) : ICryptable
{
    public const int BufferKeySize = 32;
    public const int BlockSize = 256;
    public const int KeySize = 256;

    private const int HeadSize = 2 * BufferKeySize;

    public byte[] EncryptBinary(byte[] plain)
    {
        var head = RandomNumberGenerator.GetBytes(HeadSize);
        return [.. head, .. Cipher(head, forEncryption: true).DoFinal(plain)];
    }

    public byte[] DecryptBinary(byte[] encrypted)
    {
        if (encrypted.Length <= HeadSize)
            throw new CryptographicException("The encrypted bytes are cut short.");

        try
        {
            return Cipher(encrypted[..HeadSize], forEncryption: false).DoFinal(encrypted[HeadSize..]);
        }
        catch (CryptoException error)
        {
            throw new CryptographicException("The password is wrong, or the encrypted bytes are damaged.", error);
        }
    }

    private PaddedBufferedBlockCipher Cipher(byte[] head, bool forEncryption)
    {
        var key = Rfc2898DeriveBytes.Pbkdf2(password, head[..BufferKeySize], 1000, HashAlgorithmName.SHA1, KeySize / 8);
        var cipher = new PaddedBufferedBlockCipher(new CbcBlockCipher(new RijndaelEngine(BlockSize)), new Pkcs7Padding());
        cipher.Init(forEncryption, new ParametersWithIV(new KeyParameter(key), head[BufferKeySize..]));
        return cipher;
    }
}
