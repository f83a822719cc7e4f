using System.Collections;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;

namespace Duskroll.Ui;

// Opens windows automatically, without interfering with a press that was meant for the screen below.
public sealed partial class ScreenManager
{
    /// <summary>Seconds after opening in which a press still goes to the screen below.</summary>
    private const float TimeToNotice = 0.4f;

    /// <summary>Seconds after that in which new buttons over the covered ones still ignore presses.</summary>
    private const float TimeToStop = 0.5f;

    /// <summary>Opens a window over the first screen; a full page replaces that screen a moment later. If the player presses anything in
    /// the first moment, the press goes to the screen below and the window is postponed. Otherwise it has been shown, under
    /// <paramref name="name"/>.</summary>
    private void AutoOpen(Window window, UIScreen? page, string name, Action<UIScreen>? presented, Action putOff)
    {
        var covered = ButtonsOf(Top).Select(static button => button.Placement.GetBounds()).ToList();
        if (page != null)
            AppendScreen(page);
        if ((page ?? AppendNewWindow(window)) is not { } screen)
            return;
        if (page == null)
            CloseByPressBeside(window, screen);
        StartRoutine(Come());

        IEnumerator Come()
        {
            SetThrough(screen, true);
            var (devices, end, isPutOff) = (Host.Get<Devices>(), Clock.UnscaledTime + TimeToNotice, false);
            for (var isFirst = true; !isPutOff && Clock.UnscaledTime < end; isFirst = false)
            {
                yield return null;
                if (isFirst)
                    IgnorePresses();
                isPutOff = devices.IsAnythingPressed && !devices.IsPressed(Key.Escape);
            }
            if (isPutOff)
            {
                putOff();
                if (_screens.Remove(screen))
                    Close(screen);
                ComeBack();
            }
            else
            {
                Host.Get<Preferences>().Set(LastDayKey(name), WaitingOffers.Today);
                HasPoppedUp = true;
                presented?.Invoke(screen);
            }
            yield return Wait.While(() => screen.Exists() && screen.IsDimissing());
            if (screen.Exists())
                SetThrough(screen, false);
            if (page != null)
                ReplaceBelow(page);
        }

        void IgnorePresses()
        {
            foreach (var button in ButtonsOf(screen).Where(button => covered.Exists(button.Placement.GetBounds().Overlaps)))
                button.IgnorePresses(TimeToNotice + TimeToStop);
        }
    }

    private static IEnumerable<Button> ButtonsOf(UIScreen? screen) =>
        screen?.Windows.SelectMany(static window => window.GetAllBelow<Button>()).Where(static button => button.ActiveInScene) ?? [];

    private static void SetThrough(UIScreen screen, bool isThrough)
    {
        foreach (var window in screen.Windows)
            window.Placement.LetsThrough = isThrough;
    }

    private void ReplaceBelow(UIScreen page)
    {
        page.IsAppended = false;
        if (Screens.SkipWhile(screen => screen != page).Skip(1).FirstOrDefault() is not { } below)
            return;
        HideScreenEvent.Raise(below);
        below.Dismiss();
    }

    /// <summary>Closes the window when the player presses beside it.</summary>
    private void CloseByPressBeside(Window window, UIScreen screen)
    {
        var beside = new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
        {
            Anchor = Anchor.Fill, Margins = new(-400), IgnoresLayout = true, Shines = false,
        };
        window.Object.AddChild(beside.Object);
        beside.Object.SiblingIndex = 0;
        beside.Clicked = () =>
        {
            if (screen.AllowEscape && CanDismissExternal)
                window.Back();
        };
        window.EventOnCloseTransitionFinished += Clean;

        void Clean(Window closed)
        {
            closed.EventOnCloseTransitionFinished -= Clean;
            beside.Object.Destroy();
        }
    }
}
