using System.Collections;
using Duskroll.Crates;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Events.Tower;

/// <summary>Caches the player's climb in the fortune tower, which the server stores. The constants are part of the protocol.</summary>
public sealed class FortuneTowerManager : SyncedManager<FortuneTowerManager>
{
    public const int FortuneTowerStatus_Normal = 0;
    public const int FortuneTowerStatus_Death = 1;
    public const int FortuneTowerStatus_Resurgence = 2;

    public const string FortuneTower_Gold = "gold";
    public const string FortuneTower_Free = "free";
    public const string FortuneTower_Ad = "ad";
    public const string FortuneTower_Abandon = "abandon";
    public const string FortuneTower_Claim = "claim";

    /// <summary>Battles needed to unlock the tower.</summary>
    public const int BattlesNeeded = 7;

    public static bool CanEnterTower => App.UserProfile is { Stats.Battles: >= BattlesNeeded };

    /// <summary>Loads the climb again.</summary>
    public static void RefreshClimb() => Instance!.Sync(force: true);

    /// <summary>True for a card whose mine was cleared: it is empty and can't be turned over.</summary>
    public static bool IsClearedMine(Email.Annex card) => !card.death && !card.HasRewards;

    /// <summary>Refreshes the tower when a new day begins, since each day brings a free climb.</summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        App.DayBegan += RefreshClimb;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        App.DayBegan -= RefreshClimb;
    }

    protected override IEnumerator Fetch()
    {
        if (!CanEnterTower)
        {
            yield return true;
            yield break;
        }
        var request = App.GetMetagameHandlerClient().GetFortuneTower();
        yield return request;
        yield return request.Valid;
    }
}
