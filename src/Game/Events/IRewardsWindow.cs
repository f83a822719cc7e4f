using Duskroll.Players.Records;

namespace Duskroll.Events;

/// The window that shows and hands out a bundle of rewards.
public interface IRewardsWindow
{
    void SetUpCustom(Email.Annex rewards, LocalizationKey? title, LocalizationKey? description);
}
