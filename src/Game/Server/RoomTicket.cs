using System.Security.Cryptography;
using System.Text;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Server;

/// <summary>Authenticates a player to a battle room or to the chat without sending his access token: a MAC of the door's name, the room's
/// port and the ticket's random number, with the token as the key. A ticket opens no other door or room, and a room admits each once:
/// whoever reads a battle's datagrams on their way can't take the player's seat, there or in his next battle.</summary>
public readonly record struct RoomTicket(UniqueId PublicId, UniqueId Number, string Proof)
{
    private const int IdBytes = 16;
    private const int ProofBytes = 32;

    /// <summary>The service that a ticket is for.</summary>
    public enum Door
    {
        Battle,
        Chat,
    }

    /// <summary>Creates a new ticket; one for a battle names its room's <paramref name="port"/>.</summary>
    public static RoomTicket Of(Door door, UniqueId publicId, string accessToken, int port = 0) =>
        Of(door, publicId, UniqueId.Generate(), accessToken, port);

    public static bool TryRead(ReadOnlySpan<byte> bytes, out RoomTicket ticket)
    {
        ticket = default;
        if (bytes.Length != (2 * IdBytes) + ProofBytes)
            return false;
        var reader = new NetworkReader(bytes.ToArray());
        ticket = new(reader.ReadUniqueId(), reader.ReadUniqueId(), Convert.ToHexString(reader.ReadBytes(ProofBytes)));
        return true;
    }

    public byte[] ToBytes()
    {
        var writer = new NetworkWriter();
        writer.Write(PublicId);
        writer.Write(Number);
        writer.Write(Convert.FromHexString(Proof));
        return writer.ToArray();
    }

    /// <summary>Returns whether the ticket was made with this token, and for this door and port.</summary>
    public bool Opens(Door door, string accessToken, int port = 0) => CryptographicOperations.FixedTimeEquals(
        Encoding.ASCII.GetBytes(Proof), Encoding.ASCII.GetBytes(Of(door, PublicId, Number, accessToken, port).Proof));

    private static RoomTicket Of(Door door, UniqueId publicId, UniqueId number, string accessToken, int port) => new(
        publicId, number,
        Convert.ToHexString(HMACSHA256.HashData(Encoding.UTF8.GetBytes(accessToken), Encoding.UTF8.GetBytes($"{door} {port} {number}"))));
}
