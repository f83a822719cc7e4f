using Duskroll.Home;

namespace Duskroll.Players.Windows;

/// Whoever comes home for the first time is asked for his name.
public sealed class NameController : HomeController
{
    public override void OnGarageHomeShown() => EditNameTutorialWindow.Ask();
}
