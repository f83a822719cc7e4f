/*
 * Carries the clan mission's progress beside the player's own contribution and claim state. The
 * outer ToString embeds the mission's own text, and a null mission leaves that place empty.
 */
using System.Globalization;

namespace Duskroll.Players.Records;

/// <summary>The clan's current mission and the player's part in it.</summary>
public sealed class ClanMissions
{
    public ClanMission? mission;
    public bool canClaim, claimed;
    public int ownContribution;
    public DateTime lastUpdate;
    public TimeSpan serverTimeOffset;

    /// <summary>
    /// The invariant culture keeps lastUpdate in the same format whatever the machine's regional
    /// settings.
    /// </summary>
    public override string ToString() => string.Create(
        CultureInfo.InvariantCulture,
        $"[ClanMissions: mission={mission}, canClaim={canClaim}, claimed={claimed}, ownContribution={ownContribution}, "
        + $"lastUpdate={lastUpdate}, serverTimeOffset={serverTimeOffset}]");

    public sealed class ClanMission
    {
        public UniqueId missionId;
        public int progress;

        public override string ToString() => $"[ClanMission: missionId={missionId}, progress={progress}]";
    }
}
