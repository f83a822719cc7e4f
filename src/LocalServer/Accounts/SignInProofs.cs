using System.Security.Cryptography;
using System.Text.Json;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Signed proofs of external sign-ins. External services sign their own; this class does it for games on this machine that test
/// such sign-ins. A proof expires after some minutes, and with a restart.</summary>
public sealed class SignInProofs(TimeProvider time)
{
    private static readonly TimeSpan _validity = TimeSpan.FromMinutes(10);

    private readonly byte[] _key = RandomNumberGenerator.GetBytes(32);

    public string Sign(User user)
    {
        var claim = JsonSerializer.SerializeToUtf8Bytes(new Claim(user, time.GetUtcNow() + _validity));
        return $"{Convert.ToBase64String(claim)}.{Convert.ToBase64String(HMACSHA256.HashData(_key, claim))}";
    }

    /// <summary>Whether the proof was signed for this user of the service. Some users are known by their e-mail address.</summary>
    public bool IsOf(string service, string id, string proof)
    {
        var (claim, seal) = proof.Split('.') is [var first, var second] ? (Decode(first), Decode(second)) : ([], []);
        return CryptographicOperations.FixedTimeEquals(HMACSHA256.HashData(_key, claim), seal)
            && JsonSerializer.Deserialize<Claim>(claim) is { User: var user, End: var end }
            && time.GetUtcNow() < end && user.Service == service && (user.Id == id || (user.Email != "" && user.Email == id));
    }

    private static byte[] Decode(string text)
    {
        var bytes = new byte[text.Length];
        return Convert.TryFromBase64String(text, bytes, out var count) ? bytes[..count] : [];
    }

    /// <summary>A user of an external service.</summary>
    public sealed record User(string Service, string Id, string Email);

    private sealed record Claim(User User, DateTimeOffset End);
}
