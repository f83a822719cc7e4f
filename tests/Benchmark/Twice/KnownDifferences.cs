using Duskroll.Battle.Entry.Windows;
using Duskroll.Crates.Draw.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Events.Windows;
using Duskroll.Home;
using Duskroll.Shop.Windows;
using Duskroll.Social.Chat.Windows;
using Duskroll.Social.Legions.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Benchmark.Twice;

/// <summary>Widgets that may differ between a game that was open for long and one that was just started.</summary>
internal static class KnownDifferences
{
    public static bool Contains(Widget widget) => widget switch
    {
        // Change by themselves.
        ScrollViewGuideWindow or TopPlayersBarWindow or GenericMessage or Label { Text: [.., ' ', 'm', 's'] } => true,
        // Fetched each minute.
        Counter => widget.GetAbove<ClanWarTopBarController>() != null || widget.GetAbove<WarPanel>() != null,
        // The last prize stays lit.
        Image { Picture.Path: "icons/glow" or "draw/lit" } => widget.GetAbove<DriveWheel>() != null,
        // The day's silver at Christmas is announced once. It was granted before.
        ChristmasButton => true,
        AlertBadge when widget.GetAbove<EventsButton>() != null => true,
        // After a start, all messages of the public rooms count as unread, but only the last ones of the legion.
        AlertBadge => widget.GetAbove<WordTabs>() != null,
        Label when widget.GetAbove<AlertBadge>() != null => widget.GetAbove<ChatButton>() != null,
        // Texts that weren't sent stay.
        Label => widget.GetAbove<InputField>() != null,
        // The test store forgets subscriptions when the game is closed.
        StoreListItem { Item.Category: PackCategory.Subscription } => true,
        _ => false,
    };
}
