using System.Collections;
using Duskroll.Home;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Services.Windows;

/// <summary>Asks for a rating on the home screen and returns the answer.</summary>
public sealed class RatingController : HomeController, IRatingController
{
    private bool _isWaiting;

    public bool AskForReview(bool hardMessage, Action shown, Action<bool> action)
    {
        // Called after each change of the profile.
        if (_isWaiting || App.ScreenManager is not { } menus)
            return false;
        var popup = menus.Take<RatingPopUpScreen>();
        popup.Init(hardMessage);
        return _isWaiting = menus.EnqueueWindow(popup, WindowPriority.Low, _ =>
        {
            _isWaiting = false;
            shown();
            Analytics.ShowReviewPopup();
            App.Instance.StartRoutine(WaitForAnswer(popup, action));
        });
    }

    protected override void OnCreated() => Object.Add(new ProfileWatch(static player => AppRater.AskForRating(player.Stats.Battles)));

    /// <summary>Leaving the menus without an answer counts as no.</summary>
    private static IEnumerator WaitForAnswer(RatingPopUpScreen popup, Action<bool> action)
    {
        yield return Wait.While(() => popup.Exists() && popup.Active);
        action(popup.Result);
    }
}
