using System.Text.Json;
using Duskroll.Players.Records.Clans;

namespace Duskroll.LocalServer.Accounts.Legions;

/// A legion as it is kept. Anybody may read it at any time, so a change makes a new one.
public sealed class Legion
{
    public const int OwnerLevel = 5;

    /// The highest level that can be given.
    public const int HighestLevel = 4;

    public const int LowestLevel = 1;

    public UniqueId Id { get; init; }

    public string Name { get; init; } = "";

    public string Description { get; set; } = "";

    public int Type { get; set; }

    public UniqueId MinimumRank { get; set; }

    public UniqueId Colours { get; set; }

    public UniqueId Sign { get; set; }

    /// What it has won in wars.
    public long Medals { get; set; }

    /// Its place among all before the last war; none for a new one.
    public int? FormerPlace { get; set; }

    /// Stays as it was chosen, from war to war.
    public bool TakesPart { get; set; } = true;

    /// In the order in which they came.
    public List<Member> Members { get; init; } = [];

    /// Who wants to join.
    public List<Wish> Applications { get; init; } = [];

    /// Whom it would like to have.
    public List<Wish> Invitations { get; init; } = [];

    /// Who may not ask again before a moment.
    public List<Wish> Denied { get; init; } = [];

    public List<Wish> Banned { get; init; } = [];

    /// The last wars, the newest first, each seen from this side.
    public List<ClanWarResult> Wars { get; init; } = [];

    /// When somebody of this server's people knocks the next time.
    public DateTime NextVisitor { get; set; }

    public UniqueId Owner => Members.Find(member => member.Level == OwnerLevel)?.PublicId ?? default;

    public Member? Find(UniqueId publicId) => Members.Find(member => member.PublicId == publicId);

    public Legion Copy() => JsonSerializer.Deserialize<Legion>(Pack(), AccountFile.Form)!;

    public byte[] Pack() => JsonSerializer.SerializeToUtf8Bytes(this, AccountFile.Form);

    public sealed class Member
    {
        public UniqueId PublicId { get; init; }

        public int Level { get; set; } = LowestLevel;

        public DateTime Since { get; init; }
    }

    /// Somebody, and the moment that counts for him: since when he waits, or until when he has to.
    public sealed record Wish(UniqueId PublicId, DateTime Time);
}
