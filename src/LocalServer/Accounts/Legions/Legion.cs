using System.Text.Json;
using Duskroll.Data;
using Duskroll.Players.Records.Clans;

namespace Duskroll.LocalServer.Accounts.Legions;

/// <summary>A legion as it is saved. Other threads read it at any time, so changes are made to a copy.</summary>
public sealed class Legion
{
    public UniqueId Id { get; init; }

    public string Name { get; init; } = "";

    public string Description { get; set; } = "";

    public int Type { get; set; }

    public UniqueId MinimumRank { get; set; }

    public UniqueId Colours { get; set; }

    public UniqueId Sign { get; set; }

    /// <summary>Medals from wars.</summary>
    public long Medals { get; set; }

    /// <summary>Place in the ranking before the last war; null for a new legion.</summary>
    public int? FormerPlace { get; set; }

    /// <summary>Whether the legion takes part in wars. Stays until it is changed.</summary>
    public bool TakesPart { get; set; } = true;

    /// <summary>In the order of joining.</summary>
    public List<Member> Members { get; init; } = [];

    /// <summary>Open applications.</summary>
    public List<Wish> Applications { get; init; } = [];

    /// <summary>Open invitations.</summary>
    public List<Wish> Invitations { get; init; } = [];

    /// <summary>Players who left or were rejected, and until when they can't apply again.</summary>
    public List<Wish> Denied { get; init; } = [];

    public List<Wish> Banned { get; init; } = [];

    /// <summary>The last wars, the newest first, from this legion's side.</summary>
    public List<ClanWarResult> Wars { get; init; } = [];

    /// <summary>Progress of the last weeks' missions, by week.</summary>
    public Dictionary<int, int> Missions { get; init; } = [];

    /// <summary>When the next simulated player applies.</summary>
    public DateTime NextVisitor { get; set; }

    public UniqueId Owner => Members.Find(member => member.Level == ClanData.OwnerLevel)?.PublicId ?? default;

    public Member? Find(UniqueId publicId) => Members.Find(member => member.PublicId == publicId);

    public Legion Copy() => JsonSerializer.Deserialize<Legion>(Pack(), AccountFile.Form)!;

    public byte[] Pack() => JsonSerializer.SerializeToUtf8Bytes(this, AccountFile.Form);

    public sealed class Member
    {
        public UniqueId PublicId { get; init; }

        public int Level { get; set; } = ClanData.LowestLevel;

        public DateTime Since { get; init; }
    }

    /// <summary>A player, and a time: since when he waits for an answer, or until when he can't apply.</summary>
    public sealed record Wish(UniqueId PublicId, DateTime Time);
}
