using System.Security.Cryptography;
using System.Text;

namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    [Unused]
    public static string CalculateMD5Hash(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.ASCII.GetBytes(text)));

    [Unused]
    public static string SHA1Hash(string text) => Convert.ToHexStringLower(SHA1.HashData(Encoding.UTF8.GetBytes(text)));

    [Unused]
    public static string CalculateHMACSHA1Hash(string text, string key) =>
        Convert.ToHexStringLower(HMACSHA1.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(text)));

    /// <summary>Verifies an RSA signature (PKCS #1 v1.5, SHA-1). Signature and public key are Base64.</summary>
    [Unused]
    public static bool VerifyPKCSSignature(string data, string signature, string publicKey)
    {
        using var rsa = RSA.Create(GetRsaParameters_2048_Bit_PKCS1_v1_5(Convert.FromBase64String(publicKey)));
        return rsa.VerifyData(
            Encoding.UTF8.GetBytes(data), Convert.FromBase64String(signature), HashAlgorithmName.SHA1, RSASignaturePadding.Pkcs1);
    }

    /// <summary>Parses a 2048-bit public key from its DER encoding of 294 bytes.</summary>
    [Unused]
    public static RSAParameters GetRsaParameters_2048_Bit_PKCS1_v1_5(byte[] publicKey) =>
        new() { Modulus = publicKey[33..289], Exponent = publicKey[291..294] };

    /// <summary>Applies an XOR with the key to an ASCII text, which both encrypts and decrypts.</summary>
    [Unused]
    public static string EncryptDecrypt(string text, byte key) =>
        Encoding.ASCII.GetString([.. Encoding.ASCII.GetBytes(text).Select(b => (byte)(b ^ key))]);
}
