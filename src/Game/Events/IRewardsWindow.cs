using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;

namespace Duskroll.Events;

/// <summary>The window that shows a bundle of rewards, and hands it out when it closes. A bundle that comes while another one is shown
/// waits its turn.</summary>
public interface IRewardsWindow
{
    /// <summary>The crates are opened after it.</summary>
    void SetUp(Email.Annex rewards, ClanWarRewards? chestRewards = null, bool isWithDescription = false);

    void SetUpCustom(Email.Annex rewards, LocalizationKey? title, LocalizationKey? description);

    /// <summary>Puts the window on top of the current screen, unless it is there.</summary>
    void Append();
}
