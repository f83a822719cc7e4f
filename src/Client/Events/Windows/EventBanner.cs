using System.Globalization;
using Duskroll.Core.Clocks;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>A limited-time event: a banner on the home screen and a poster on the events screen. A click on the banner opens the event's
/// window or, without one, its poster.</summary>
public abstract class EventBanner : Poster, IHomePart
{
    /// <summary>Minimum number of battles for most banners, so that new players aren't distracted.</summary>
    protected const int FewBattles = 2;

    /// <summary><paramref name="picture"/> is a file name in content/pictures/events.</summary>
    protected EventBanner(string picture, string title) : base(new($"events/{picture}"), title) => Clicked = Open;

    public abstract bool IsThere { get; }

    /// <summary>False for players who couldn't use the event if it ran, such as a sale in a part of the store that they don't
    /// have.</summary>
    public virtual bool IsForPlayer => true;

    public int News => Badge.Count;

    public virtual DateTime? Start => null;

    /// <summary>One sentence that describes the event.</summary>
    public abstract string Words { get; }

    /// <summary>The main benefit, shown large.</summary>
    public virtual (Picture? Icon, string Text) Value => (null, "");

    /// <summary>Caption of the poster's main button.</summary>
    public abstract string Verb { get; }

    public virtual string Rules => "";

    protected static Activity Activities => App.ActivityData;

    protected static int Battles => App.UserProfile?.Stats.Battles ?? 0;

    /// <summary>Creates a ladder of rewards, shown instead of the main benefit. Null for none.</summary>
    public virtual Widget? MakeSteps() => null;

    /// <summary>Called by the poster's main button.</summary>
    public abstract void GoOn();

    public virtual void Refresh(LocalProfile profile)
    {
    }

    protected virtual void Open() => ActivityPopUp.Open(GetType());

    /// <summary>First and last day of the event, in the player's time zone.</summary>
    protected static string PeriodOf(Metagame.ActivityData? activity)
    {
        var (start, end) = (ServerDate.Parse(activity?.startDate)?.ToWallClock(), ServerDate.Parse(activity?.endDate)?.ToLastMoment());
        return $"{Write(start)}-{Write(end)}";

        static string? Write(DateTime? day) => day?.ToString(Wording.DayForm('.'), CultureInfo.InvariantCulture);
    }

    /// <summary>Formats a price factor as a discount.</summary>
    protected static string SavingOf(float factor) => $"−{Wording.Percent(1 - factor)}";
}
