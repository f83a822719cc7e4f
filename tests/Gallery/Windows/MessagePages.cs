using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

public sealed class BannerPage : WindowPage
{
    public override string Name => "windows/message-banner";

    protected override void Open(ScreenManager manager) => App.ShowWarningMessage("The connection is weak");
}

public sealed class SequencePage : WindowPage
{
    public override string Name => "windows/message-sequence";

    protected override void Open(ScreenManager manager)
    {
        var window = new MessageSequenceWindow { DestroyOnDismiss = true };
        window.Messages.AddRange(new[]
        {
            "Welcome to the column, driver. The sun is going down, and so is the enemy.",
            "Drive with the left stick, aim with the right one.",
            "Hold the trigger until the gun has loaded.",
        }.Select(text => new InfoMessage(new(text, [new("en", text)])) { Auto = true, Animate = true }));
        manager.AppendWindow(window);
    }
}

public sealed class DescriptionPage : WindowPage
{
    public override string Name => "windows/description";

    protected override void Open(ScreenManager manager) => ((DescriptionPopUp)manager.DescriptionPopUp!).SetUp(
        "Armour-piercing",
        "Goes through shields that would stop any other shell, and does 5 % more damage. It flies slower than a standard shell, so aim a little ahead of moving tanks.");
}

public sealed class DownloadPage : WindowPage
{
    public override string Name => "windows/download";

    protected override void Open(ScreenManager manager)
    {
        var window = (DownloadWindow)manager.DownloadBar!;
        manager.AppendWindow(window);
        window.DownloadRequired(true);
        var loaded = 0L;
        manager.Every(0, 0.1f, () => window.UpdateProgress(loaded = Math.Min(loaded + 800_000, 24_000_000), 24_000_000));
    }
}

public sealed class SkillsPage : WindowPage
{
    public override string Name => "windows/skills";

    protected override void Open(ScreenManager manager) => manager.AppendWindow(manager.SkillListPopup);
}

public sealed class ToastsPage : WindowPage
{
    public override string Name => "windows/toasts";

    protected override void Open(ScreenManager manager)
    {
        var toasts = manager.Host.Scenes.Find<NotificationsController>();
        if (toasts == null)
        {
            toasts = new NotificationsController();
            manager.Host.Scenes.Current.Add(new Canvas { Order = 50, TakesKeys = false, Children = [toasts] });
        }
        toasts.AddNotification("You earned 400 silver", Icons.Get("silver"), NotificationsController.MessageType.IconText, 4);
        toasts.AddNotification("400 silver", 4);
        toasts.AddNotification("Mara joined your party", 4);
        var feedback = manager.Get<QuickMessageFeedback>() ?? manager.Object.Add(new QuickMessageFeedback());
        for (var i = 0; i < 4; i++)
            manager.After(i * 0.25f, () => feedback.ShowMessage("+100", manager.Object));
    }
}
