using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Social.Windows;

/// <summary>One of the rankings: who stands in it, and where the player does.</summary>
internal abstract class Ranking : IRowSource
{
    /// <summary>So many places are told.</summary>
    protected const int Places = 100;

    /// <summary>Whether all that there is to know was asked for. What couldn't be had is as it was before.</summary>
    public bool IsFilled { get; protected set; }

    /// <summary>The player's own row, or -1.</summary>
    public int OwnIndex { get; protected set; } = -1;

    public abstract int RowCount { get; }

    /// <summary>The row that stands below the list while the player's own can't be seen in it; none when he has none.</summary>
    public abstract Widget? OwnRow { get; }

    public float GetRowHeight(int index) => RankingRow.RowHeight;

    public abstract Widget GetRow(RecyclingList list, int index);

    /// <summary>Shows who has this place, from 1, or nobody.</summary>
    public void ShowBest(int place, BestBanner banner)
    {
        if (place > RowCount)
            banner.RollUp();
        else
            ShowOn(banner, place - 1);
    }

    /// <summary>Asks the server for all of it.</summary>
    public IEnumerator Fill(LocalProfile profile)
    {
        Forget();
        yield return Ask(profile);
        IsFilled = true;
    }

    /// <summary>The list stays until there is another one.</summary>
    public virtual void Forget() => IsFilled = false;

    protected abstract IEnumerator Ask(LocalProfile profile);

    protected abstract void ShowOn(BestBanner banner, int index);
}
