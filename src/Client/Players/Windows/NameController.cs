using Duskroll.Home;

namespace Duskroll.Players.Windows;

/// <summary>Asks new players for a name on their first visit to the home screen.</summary>
public sealed class NameController : HomeController
{
    public override void OnGarageHomeShown() => EditNameTutorialWindow.Ask();
}
