/*
 * Shows the ways in which the game gives messages: a banner, a sequence, a description, download
 * progress and toasts. Pages based on WindowPage<T> fill the window they are given, while the
 * others override Open and call the App or the screen manager directly. Where something should
 * move, timers on the window or manager drive it after opening.
 */
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Unused;

namespace Duskroll.Gallery.Windows;

public sealed class BannerPage : WindowPage
{
    public override string Name => "windows/message-banner";

    protected override void Open(ScreenManager manager) => App.ShowWarningMessage("The connection is weak");
}

public sealed class SequencePage : WindowPage<MessageSequenceWindow>
{
    protected override void Fill(MessageSequenceWindow window)
    {
        // Removes messages that the window already holds, so that only these three are shown.
        window.Messages.Clear();
        window.Messages.AddRange(new[]
        {
            "Welcome to the column, driver. The sun is going down, and so is the enemy.",
            "Drive with the left stick, aim with the right one.",
            "Hold the trigger until the gun has loaded.",
        }.Select(text => new InfoMessage(new(text, [new("en", text)])) { Auto = true, Animate = true }));
    }
}

public sealed class DescriptionPage : WindowPage
{
    public override string Name => "windows/DescriptionPopUp";

    public override Type Window => typeof(DescriptionPopUp);

    protected override void Open(ScreenManager manager) => manager.DescriptionPopUp.SetUp(
        "Armour-piercing",
        "Goes through shields that would stop any other shell, and does 5 % more damage. It flies slower than a standard shell, "
        + "so aim a little ahead of moving tanks.");
}

public sealed class DownloadPage : WindowPage<DownloadWindow>
{
    protected override void Fill(DownloadWindow window)
    {
        window.DownloadRequired(true);
        var loaded = 0L;
        // Adds 800,000 every 0.1 seconds, so the total of 24,000,000 is reached after 30 calls, or
        // about three seconds. Math.Min then holds it there while the timer goes on.
        window.Every(0, 0.1f, () => window.UpdateProgress(loaded = Math.Min(loaded + 800_000, 24_000_000), 24_000_000));
    }
}

public sealed class ToastsPage : WindowPage
{
    public override string Name => "windows/toasts";

    protected override void Open(ScreenManager manager)
    {
        var toasts = manager.Host.Scenes.Find<NotificationsController>();
        // A controller already in the scenes is reused; otherwise one is added on its own canvas,
        // which takes no keys.
        if (toasts == null)
        {
            toasts = new NotificationsController();
            manager.Host.Scenes.Current.Add(new Canvas { Order = 50, TakesKeys = false, Children = [toasts] });
        }
        toasts.AddNotification("You earned 400 silver", Icons.Get("silver"), NotificationsController.MessageType.IconText, 4);
        toasts.AddNotification("400 silver", 4);
        toasts.AddNotification("Mara joined your party", 4);
        var feedback = manager.Get<QuickMessageFeedback>() ?? manager.Object.Add(new QuickMessageFeedback());
        // The delay is computed in the loop, so the four messages come at 0, 0.25, 0.5 and 0.75
        // seconds.
        for (var i = 0; i < 4; i++)
            manager.After(i * 0.25f, () => feedback.ShowMessage("+100", manager.Object));
    }
}
