using System.Collections;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui;

/// <summary>A part of the interface that opens and closes. Its layout is its children; it fills the screen by itself, and fades in
/// and out unless its class brings other motion. Others open it through the screen manager.</summary>
public class Window : Widget
{
    public const string OpenTransitionName = "Open";
    public const string CloseStateName = "Close";

    /// <summary>How long a closed window's object is kept before it is destroyed, when it is.</summary>
    private const float RemainTime = 1;

    private Widget? _shield;
    private Animator? _animator;
    private bool _hasMotion;
    private DelayedCall? _end;

    public event Action<Window>? EventOnOpenTransitionStarted;

    public event Action<Window>? EventOnCloseTransitionStarted;

    /// <summary>Once a frame with the state's time, 0 to 1.</summary>
    public event Action<Window, float>? EventOnOpenTransitionProgress;

    public event Action<Window, float>? EventOnCloseTransitionProgress;

    public event Action<Window>? EventOnOpenTransitionFinished;

    public event Action<Window>? EventOnCloseTransitionFinished;

    /// <summary>The object stays on when the window is hidden.</summary>
    public bool KeepActiveOnClose { get; set; }

    /// <summary>The back key may close it.</summary>
    public bool AllowEscape { get; set; } = true;

    public bool DestroyOnDismiss { get; set; }

    /// <summary>It lies over the screen below: the ground is dimmed and can't be pressed.</summary>
    public bool CoversGround
    {
        get;
        set
        {
            field = StopsPointer = value;
            Repaint();
        }
    }

    /// <summary>Shown over another screen, it neither dims nor blocks what lies there.</summary>
    public bool LeavesGroundFree { get; set; }

    /// <summary>Its own screen, when it is a whole page: that takes the place of the one before. None for what lies over others.</summary>
    public virtual UIScreen? Screen => null;

    protected override Anchor FirstAnchor => Anchor.Fill;

    public bool Appearing { get; private set; }

    public bool Dismissing { get; private set; }

    /// <summary>Whether it can be seen, also while it opens or closes. Setting it switches the object.</summary>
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

    /// <summary>What the window's back buttons do.</summary>
    public virtual void Back()
    {
        App.ScreenManager?.Back();
        App.GarageAudio?.PlayBackWithoutAnimation();
    }

    /// <summary>Goes by itself when what it waited for has come. What the player has opened over it meanwhile stays.</summary>
    public void BackIfOnTop()
    {
        if (!this.Exists() || App.ScreenManager is not { } menus || !menus.IsOnTop(this))
            return;
        // The question that led here may not have faded yet.
        menus.ForgetClosing();
        Back();
    }

    /// <summary>Goes when what was done here is done, also from under what that has opened. What still closes has to be gone first;
    /// and a whole page, which leads back to the one before, goes when nothing lies over it any more.</summary>
    public void Withdraw()
    {
        if (App.ScreenManager is { } menus && menus.Screens.FirstOrDefault(screen => screen.Windows.Contains(this)) is { } own)
            App.Instance.StartRoutine(TakeAway());

        IEnumerator TakeAway()
        {
            while (menus.Exists() && menus.Screens.Contains(own))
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

    /// <summary>The state machine that opens and closes it; none for a window that is simply there or not.</summary>
    protected virtual Animator? MakeMotion() => WindowMotion.Make(this);

    /// <summary>Ends the closing.</summary>
    protected virtual void DismissInternal()
    {
        Hide();
        // Before the listeners: one may show it again, which calls this off.
        if (DestroyOnDismiss)
            _end = After(RemainTime, Object.Destroy);
        EventOnCloseTransitionFinished?.Invoke(this);
    }

    protected override void OnCreated() => FindMotion();

    /// <summary>Something above it was switched off while it closed: it counts as closed, or nobody could ever go back.</summary>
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

    /// <summary>Waits until a state has played to its end, telling its time once a frame.</summary>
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

    /// <summary>What fades away can't be pressed a second time.</summary>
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
