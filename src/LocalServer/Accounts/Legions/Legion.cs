using System.Text.Json;
using Duskroll.Players.Records.Clans;

namespace Duskroll.LocalServer.Accounts.Legions;

/// <summary>A legion as it is kept. Anybody may read it at any time, so a change makes a new one.</summary>
public sealed class Legion
{
    public const int OwnerLevel = 5;

    /// <summary>The highest level that can be given.</summary>
    public const int HighestLevel = 4;

    public const int LowestLevel = 1;

    public UniqueId Id { get; init; }

    public string Name { get; init; } = "";

    public string Description { get; set; } = "";

    public int Type { get; set; }

    public UniqueId MinimumRank { get; set; }

    public UniqueId Colours { get; set; }

    public UniqueId Sign { get; set; }

    /// <summary>What it has won in wars.</summary>
    public long Medals { get; set; }

    /// <summary>Its place among all before the last war; none for a new one.</summary>
    public int? FormerPlace { get; set; }

    /// <summary>Stays as it was chosen, from war to war.</summary>
    public bool TakesPart { get; set; } = true;

    /// <summary>In the order in which they came.</summary>
    public List<Member> Members { get; init; } = [];

    /// <summary>Who wants to join.</summary>
    public List<Wish> Applications { get; init; } = [];

    /// <summary>Whom it would like to have.</summary>
    public List<Wish> Invitations { get; init; } = [];

    /// <summary>Who may not ask again before a moment.</summary>
    public List<Wish> Denied { get; init; } = [];

    public List<Wish> Banned { get; init; } = [];

    /// <summary>The last wars, the newest first, each seen from this side.</summary>
    public List<ClanWarResult> Wars { get; init; } = [];

    /// <summary>How far it got with the missions of the last weeks.</summary>
    public Dictionary<int, int> Missions { get; init; } = [];

    /// <summary>When somebody of this server's people knocks the next time.</summary>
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

    /// <summary>Somebody, and the moment that counts for him: since when he waits, or until when he has to.</summary>
    public sealed record Wish(UniqueId PublicId, DateTime Time);
}
