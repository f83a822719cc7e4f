using System.Collections;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

// How a window comes that nobody asked for.
public sealed partial class ScreenManager
{
    /// <summary>So long a press may have been on its way to what was there before.</summary>
    private const float TimeToNotice = 0.4f;

    /// <summary>And so long a hand goes on after that.</summary>
    private const float TimeToStop = 0.5f;

    /// <summary>Shows it over the first screen; a page takes its place a moment later. Whoever presses something in that moment means what
    /// he saw: the press goes there, and the window is put off. A hand that is still on its way then presses nothing that lies there
    /// now.</summary>
    private void ComeUp(Window window, UIScreen? page, Action<UIScreen>? presented = null, Action? putOff = null)
    {
        var covered = ButtonsOf(Top).Select(static button => button.Placement.GetBounds()).ToList();
        if (page != null)
            AppendScreen(page);
        if ((page ?? AppendNewWindow(window)) is not { } screen)
            return;
        if (page == null)
            CloseByPressBeside(window, screen);
        _poppedUp = screen;
        StartRoutine(Come());

        IEnumerator Come()
        {
            SetThrough(screen, true);
            var (devices, end, isPutOff) = (Host.Get<Devices>(), Clock.UnscaledTime + TimeToNotice, false);
            for (var isFirst = true; !isPutOff && Clock.UnscaledTime < end; isFirst = false)
            {
                yield return null;
                if (isFirst)
                    Deafen();
                isPutOff = devices.IsAnythingPressed && !devices.IsPressed(Key.Escape);
            }
            if (isPutOff)
            {
                (_inARow, _restTime, _restNeeded) = (MostInARow, 0, RestTimeAfterVisit);
                putOff?.Invoke();
                if (_screens.Remove(screen))
                    Close(screen);
            }
            else
            {
                presented?.Invoke(screen);
            }
            yield return Wait.While(() => screen.Exists() && screen.IsDimissing());
            if (screen.Exists())
                SetThrough(screen, false);
            if (page != null)
                TakePlace(page);
        }

        void Deafen()
        {
            foreach (var button in ButtonsOf(screen).Where(button => covered.Exists(button.Placement.GetBounds().Overlaps)))
                button.ShowAnew(TimeToNotice + TimeToStop);
        }
    }

    private static IEnumerable<Button> ButtonsOf(UIScreen? screen) =>
        screen?.Windows.SelectMany(static window => window.GetAllBelow<Button>()).Where(static button => button.ActiveInScene) ?? [];

    private static void SetThrough(UIScreen screen, bool isThrough)
    {
        foreach (var window in screen.Windows)
            window.Placement.LetsThrough = isThrough;
    }

    private void TakePlace(UIScreen page)
    {
        page.IsAppended = false;
        if (Screens.SkipWhile(screen => screen != page).Skip(1).FirstOrDefault() is not { } below)
            return;
        HideScreenEvent.Raise(below);
        below.Dismiss();
    }

    /// <summary>That is enough to see it go.</summary>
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
