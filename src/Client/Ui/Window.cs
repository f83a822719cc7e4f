using System.Collections;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui;

/// <summary>Base of windows, which the screen manager opens and closes. Its layout is in its children. By default it fills the screen and
/// fades in and out.</summary>
public class Window : Widget
{
    public const string OpenTransitionName = "Open";
    public const string CloseStateName = "Close";

    /// <summary>Seconds between closing and destroying the object, if <see cref="DestroyOnDismiss"/> is set.</summary>
    private const float RemainTime = 1;

    private Widget? _shield;
    private Animator? _animator;
    private bool _hasMotion;
    private DelayedCall? _end;

    public event Action<Window>? EventOnOpenTransitionStarted;

    public event Action<Window>? EventOnCloseTransitionStarted;

    /// <summary>Raised each frame during the transition, with its progress from 0 to 1.</summary>
    public event Action<Window, float>? EventOnOpenTransitionProgress;

    public event Action<Window, float>? EventOnCloseTransitionProgress;

    public event Action<Window>? EventOnOpenTransitionFinished;

    public event Action<Window>? EventOnCloseTransitionFinished;

    /// <summary>Whether the object stays active when the window is hidden.</summary>
    public bool KeepActiveOnClose { get; set; }

    /// <summary>Whether the back key closes it.</summary>
    public bool AllowEscape { get; set; } = true;

    public bool DestroyOnDismiss { get; set; }

    /// <summary>Whether it dims and blocks the screen below.</summary>
    public bool CoversGround
    {
        get;
        set
        {
            field = StopsPointer = value;
            Repaint();
        }
    }

    /// <summary>Whether the screen below stays bright and usable.</summary>
    public bool LeavesGroundFree { get; set; }

    /// <summary>The window's own screen if it is a full page, which replaces the previous one; null for windows over a screen.</summary>
    public virtual UIScreen? Screen => null;

    protected override Anchor FirstAnchor => Anchor.Fill;

    public bool Appearing { get; private set; }

    public bool Dismissing { get; private set; }

    /// <summary>Whether it is visible, including during transitions. Setting it activates or deactivates the object.</summary>
    public new bool Active
    {
        get => ActiveInScene || Dismissing || Appearing;
        set => Object.Active = value;
    }

    public virtual void Show()
    {
        StopRoutines();
        _end?.Cancel();
        var wasOff = !ActiveInScene;
        FindMotion();
        Object.Active = true;
        if (_animator == null)
        {
            EventOnOpenTransitionFinished?.Invoke(this);
            return;
        }
        (Appearing, Dismissing) = (true, false);
        _shield?.Active = false;
        _animator.SetBool(OpenTransitionName, true);
        if (!_animator.IsIn(OpenTransitionName))
        {
            _animator.Enabled = true;
            if (wasOff)
            {
                _animator.Play(CloseStateName, 1);
                _animator.Evaluate();
            }
        }
        if (ActiveInScene)
            StartRoutine(Open());
    }

    public virtual void Dismiss()
    {
        if (!ActiveInScene)
            return;
        StopRoutines();
        FindMotion();
        if (_animator == null)
        {
            DismissInternal();
            return;
        }
        (Appearing, Dismissing) = (false, true);
        if (!LeavesGroundFree)
            Shield();
        _animator.Enabled = true;
        _animator.SetBool(OpenTransitionName, false);
        if (ActiveInScene)
            StartRoutine(Close());
    }

    /// <summary>Called by the window's back buttons.</summary>
    public virtual void Back()
    {
        App.ScreenManager?.Back();
        App.GarageAudio?.PlayBackWithoutAnimation();
    }

    /// <summary>Closes the window, unless the player has opened another one above it.</summary>
    public void BackIfOnTop()
    {
        if (!this.Exists() || App.ScreenManager is not { } menus || !menus.IsOnTop(this))
            return;
        Object.GetBelow<HeldWindow>()?.Object.Active = false;
        // The dialogue that led here may still be closing.
        menus.IgnoreClosing();
        Back();
    }

    /// <summary>Closes the window even from below others, as soon as no other screen is closing. A full page waits until it is on
    /// top.</summary>
    public void Withdraw() => WithdrawWhile(static () => true);

    /// <summary>Like <see cref="Withdraw"/>, but the window stays when the condition becomes false before it could close.</summary>
    protected void WithdrawWhile(Func<bool> isNeeded)
    {
        if (App.ScreenManager is { } menus && menus.Screens.FirstOrDefault(screen => screen.Windows.Contains(this)) is { } own)
            App.Instance.StartRoutine(TakeAway());

        IEnumerator TakeAway()
        {
            // The window may withdraw while it is being shown, and would then open after it has closed.
            yield return null;
            while (menus.Exists() && menus.Screens.Contains(own) && isNeeded())
            {
                if (menus.Top == own)
                    menus.Back();
                else if (own.IsAppended)
                    menus.Pop(own);
                yield return null;
            }
        }
    }

    public virtual void MoveToFront()
    {
    }

    [Unused]
    public void ShowAtFront()
    {
        MoveToFront();
        Show();
    }

    public void Hide() => Object.Active = KeepActiveOnClose;

    /// <summary>Creates the animation for opening and closing; null for a window without transitions.</summary>
    protected virtual Animator? MakeMotion() => WindowMotion.Make(this);

    /// <summary>Called at the end of closing.</summary>
    protected virtual void DismissInternal()
    {
        Hide();
        // Before the event, since a handler may show the window again, which cancels this.
        if (DestroyOnDismiss)
            _end = After(RemainTime, Object.Destroy);
        EventOnCloseTransitionFinished?.Invoke(this);
    }

    protected override void OnCreated() => FindMotion();

    /// <summary>Completes the closing when a parent is deactivated meanwhile; otherwise back navigation would stay blocked.</summary>
    protected override void OnDisabled()
    {
        if (!Dismissing || Destroyed)
            return;
        Dismissing = false;
        DismissInternal();
    }

    protected override void Paint(Painter painter)
    {
        if (CoversGround)
            painter.Fill(Rect.Inset(-100), Look.Dim);
    }

    /// <summary>Waits for the end of an animation state and reports its progress each frame.</summary>
    protected IEnumerator WaitTransition(string name, Action<Window, float>? progress)
    {
        var reached = false;
        while (!reached)
        {
            if (_animator!.IsIn(name))
            {
                reached = _animator.NormalizedTime > 1;
                progress?.Invoke(this, _animator.NormalizedTime);
            }
            yield return Wait.EndOfFrame;
        }
    }

    private void FindMotion()
    {
        if (_hasMotion)
            return;
        _hasMotion = true;
        _animator = Get<Animator>() ?? (MakeMotion() is { } motion ? Object.Add(motion) : null);
    }

    /// <summary>Blocks further presses while the window closes.</summary>
    private void Shield()
    {
        if (_shield == null)
            Object.AddChild((_shield = new Widget { Anchor = Anchor.Fill, IgnoresLayout = true, StopsPointer = true }).Object);
        _shield.Active = true;
        _shield.Object.SiblingIndex = int.MaxValue;
    }

    private IEnumerator Open()
    {
        App.GarageAudio?.PlayPopUpOpen();
        EventOnOpenTransitionStarted?.Invoke(this);
        yield return WaitTransition(OpenTransitionName, EventOnOpenTransitionProgress);
        Appearing = false;
        _animator!.Enabled = false;
        EventOnOpenTransitionFinished?.Invoke(this);
    }

    private IEnumerator Close()
    {
        App.GarageAudio?.PlayPopUpClose();
        EventOnCloseTransitionStarted?.Invoke(this);
        yield return WaitTransition(CloseStateName, EventOnCloseTransitionProgress);
        Appearing = Dismissing = false;
        DismissInternal();
    }
}
