using Duskroll.Engine.Platform;
using Duskroll.Home;
using Duskroll.Ui;

namespace Duskroll.Social.Linking.Windows;

/// <summary>Opens the platform's list of achievements, on devices that have one.</summary>
[HomePart(HomeEdge.Left, 60)]
public sealed class AchievementsButton() : HomeButton("achievements", Texts.Achievements)
{
    public override bool IsThere => Host.Get<PlatformServices>().Achievements.IsAvailable;

    protected override void Open(ScreenManager menus) => GooglePlayLinkAccount.AccountInstance?.ShowAchievementsUI();
}
