using Duskroll.Home;

namespace Duskroll.Players.Windows;

/// <summary>Whoever comes home for the first time is asked for his name.</summary>
public sealed class NameController : HomeController
{
    public override void OnGarageHomeShown() => EditNameTutorialWindow.Ask();
}
