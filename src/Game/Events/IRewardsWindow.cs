using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;

namespace Duskroll.Events;

/// <summary>The window for a bundle of rewards, which are credited when it closes. Further bundles are queued.</summary>
public interface IRewardsWindow
{
    /// <summary>Crates are opened after the window has closed.</summary>
    void SetUp(Email.Annex rewards, ClanWarRewards? chestRewards = null, bool isWithDescription = false);

    void SetUpCustom(Email.Annex rewards, LocalizationKey? title, LocalizationKey? description);

    /// <summary>Shows the window on top of the current screen, unless it is open.</summary>
    void Append();
}
