using System.Globalization;
using Duskroll.Core.Clocks;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>What runs for a time: a banner on the home screen's card, and a poster that fills the events' screen. A press at home opens its
/// own window, or else its poster.</summary>
public abstract class EventBanner : Poster, IHomePart
{
    /// <summary>Up to here the game itself is enough to look at.</summary>
    protected const int FewBattles = 2;

    /// <summary>The picture is one of content/pictures/events.</summary>
    protected EventBanner(string picture, string title) : base(new($"events/{picture}"), title) => Clicked = Open;

    public abstract bool IsThere { get; }

    public int News => Badge.Count;

    public virtual DateTime? Start => null;

    /// <summary>A sentence that says what it brings.</summary>
    public abstract string Words { get; }

    /// <summary>The one large thing that it is about.</summary>
    public virtual (Picture? Icon, string Text) Value => (null, "");

    /// <summary>What its amber button says.</summary>
    public abstract string Verb { get; }

    public virtual string Rules => "";

    protected static Activity Activities => App.ActivityData;

    protected static int Battles => App.UserProfile?.Stats.Battles ?? 0;

    /// <summary>Steps with their rewards, in place of the large value.</summary>
    public virtual Widget? MakeSteps() => null;

    /// <summary>Where the amber button leads.</summary>
    public abstract void GoOn();

    public virtual void Refresh(LocalProfile profile)
    {
    }

    protected virtual void Open() => ActivityPopUp.Open(GetType());

    /// <summary>From its first day to its last, where the player is.</summary>
    protected static string PeriodOf(Metagame.ActivityData? activity)
    {
        var (start, end) = (ServerDate.Parse(activity?.startDate)?.ToWallClock(), ServerDate.Parse(activity?.endDate)?.ToLastMoment());
        return $"{Write(start)}-{Write(end)}";

        static string? Write(DateTime? day) => day?.ToString(Wording.DayForm('.'), CultureInfo.InvariantCulture);
    }

    /// <summary>The saving as a part of the price, for the ribbon and the large value.</summary>
    protected static string SavingOf(float factor) => $"−{Wording.Percent(1 - factor)}";
}
