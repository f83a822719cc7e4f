using System.Security.Cryptography;
using System.Text;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Server;

/// <summary>Authenticates a player to a battle room or to the chat without sending his access token: a MAC of the door's name, with the
/// token as the key. A ticket for one door doesn't open the other.</summary>
public readonly record struct RoomTicket(UniqueId PublicId, string Proof)
{
    private const int ProofBytes = 32;

    /// <summary>The service that a ticket is for.</summary>
    public enum Door
    {
        Battle,
        Chat,
    }

    public static RoomTicket Of(Door door, UniqueId publicId, string accessToken) =>
        new(publicId, Convert.ToHexString(HMACSHA256.HashData(Encoding.UTF8.GetBytes(accessToken), Encoding.UTF8.GetBytes($"{door}"))));

    public static bool TryRead(ReadOnlySpan<byte> bytes, out RoomTicket ticket)
    {
        ticket = default;
        if (bytes.Length != 16 + ProofBytes)
            return false;
        ticket = new(new NetworkReader(bytes[..16].ToArray()).ReadUniqueId(), Convert.ToHexString(bytes[16..]));
        return true;
    }

    public byte[] ToBytes()
    {
        var writer = new NetworkWriter();
        writer.Write(PublicId);
        writer.Write(Convert.FromHexString(Proof));
        return writer.ToArray();
    }

    /// <summary>Returns whether the ticket was made with this token, and for this door.</summary>
    public bool Opens(Door door, string accessToken) => CryptographicOperations.FixedTimeEquals(
        Encoding.ASCII.GetBytes(Proof), Encoding.ASCII.GetBytes(Of(door, PublicId, accessToken).Proof));
}
