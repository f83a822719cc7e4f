using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>What only developers may ask; other servers refuse it.</summary>
public sealed partial class MetagameHandlerClient
{
    public NetworkCoroutineTask<bool> MockServerDate(int day) =>
        Tell(MetagameHandler.ChangeServerDatePlease, Hold.Nothing, () => CreateMessage(("day", day)));

    public NetworkCoroutineTask<bool> ResetServerDate() => Tell(MetagameHandler.ResetServerDatePlease, Hold.Nothing, () => CreateMessage());

    public NetworkCoroutineTask<bool> RollBackServerDate() =>
        Tell(MetagameHandler.RollbackServerDatePlease, Hold.Nothing, () => CreateMessage());

    public NetworkCoroutineTask<bool> SkipCheckinDayCheat(int days) =>
        Tell(MetagameHandler.SkipCheckinDayPlease, Hold.Profile, ("days", days));

    public NetworkCoroutineTask<bool> SkipPlayerScoreActivityPlease() => Tell(MetagameHandler.SetNewPlayerScroeExpiredPlease, Hold.Profile);

    public NetworkCoroutineTask<bool> ShowAllMission() => Tell(MetagameHandler.DebugAllMission, Hold.Nothing);

    public NetworkCoroutineTask<bool> RuPurchasePlease(string itemId) =>
        Tell(MetagameHandler.RuPurchasePlease, Hold.Profile, ("itemId", itemId));

    public NetworkCoroutineTask<bool> RuPurchaseCanclePlease(string mailId) =>
        Tell(MetagameHandler.RuPurchaseCanclePlease, Hold.Profile, ("mailId", mailId));
}
