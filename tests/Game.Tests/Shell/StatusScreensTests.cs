/*
 * Compares the label texts of screens made before a change of language with those of screens made
 * after it, so no translation has to be written down here.
 */
using Duskroll.Core.Languages;
using Duskroll.Engine.Interface;
using Duskroll.Shell;
using Duskroll.Tests.Ui;

namespace Duskroll.Tests.Shell;

public sealed class StatusScreensTests : WindowTest
{
    /// <summary>The notices are created once, and must follow a later change of the language.</summary>
    [Fact]
    public void NoticesAreInTheCurrentLanguage()
    {
        var old = StatusScreens.Make(Host.Scenes.Lasting);
        LocalizationManager.SetPreferredLanguage("de");
        Assert.Equal(Read(StatusScreens.Make(Host.Scenes.Lasting)), Read(old));

        // Switches the notices on first, because only labels that are active in the scene are
        // read.
        static List<string> Read(StatusScreens screens)
        {
            (screens.Maintenance, screens.Banned) = (true, true);
            screens.ShowUpdate(isServerOld: true);
            screens.ShowKick(App.KickReason.MultipleConnection);
            return [.. screens.GetAllBelow<Label>().Where(static label => label.ActiveInScene).Select(static label => label.Text)];
        }
    }
}
