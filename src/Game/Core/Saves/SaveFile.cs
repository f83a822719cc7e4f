using System.Security.Cryptography;
using System.Text;

namespace Duskroll.Core.Saves;

/// <summary>A text file, encrypted (AES) with a key that is derived from a password.</summary>
public sealed class SaveFile(string? name, string? path)
{
    private const int KeySize = 32;
    private const int BlockSize = 16;
    private const int Iterations = 1000;

    /// <summary>Constant, since files have no header to store a salt in.</summary>
    private static readonly byte[] _salt = [0x44, 0x75, 0x73, 0x6B, 0x72, 0x6F, 0x6C, 0x6C];

    public string FullPath => $"{path}/{name}";

    public bool Exists => !string.IsNullOrEmpty(name) && File.Exists(FullPath);

    public void Delete() => File.Delete(FullPath);

    public void Write(string secret, string content)
    {
        using var aes = Cipher(secret, out var iv);
        File.WriteAllBytes(FullPath, aes.EncryptCbc(Encoding.UTF8.GetBytes(content), iv));
    }

    /// <summary>Throws a <see cref="CryptographicException"/> for a wrong password.</summary>
    public string Read(string secret)
    {
        using var aes = Cipher(secret, out var iv);
        using var text = new StreamReader(new MemoryStream(aes.DecryptCbc(File.ReadAllBytes(FullPath), iv)), Encoding.UTF8);
        return text.ReadToEnd();
    }

    private static Aes Cipher(string secret, out byte[] iv)
    {
        var derived = Rfc2898DeriveBytes.Pbkdf2(secret, _salt, Iterations, HashAlgorithmName.SHA1, KeySize + BlockSize);
        iv = derived[KeySize..];
        var aes = Aes.Create();
        aes.Key = derived[..KeySize];
        return aes;
    }
}
