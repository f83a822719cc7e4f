using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Social.Windows;

/// <summary>Data source of a ranking list, with the player's own place.</summary>
internal abstract class Ranking : IRowSource
{
    /// <summary>Number of places to request.</summary>
    protected const int Places = 100;

    /// <summary>True when all requests have completed. Data that couldn't be fetched keeps its old state.</summary>
    public bool IsFilled { get; protected set; }

    /// <summary>Index of the player's own row, or -1.</summary>
    public int OwnIndex { get; protected set; } = -1;

    public abstract int RowCount { get; }

    /// <summary>The player's own row, shown below the list while the player isn't visible in it; null when there is none.</summary>
    public abstract Widget? OwnRow { get; }

    public float GetRowHeight(int index) => RankingRow.RowHeight;

    public abstract Widget GetRow(RecyclingList list, int index);

    /// <summary>Shows a place, counted from 1, on a banner; rolls the banner up when the place is empty.</summary>
    public void ShowBest(int place, BestBanner banner)
    {
        if (place > RowCount)
            banner.RollUp();
        else
            ShowOn(banner, place - 1);
    }

    /// <summary>Fetches the ranking.</summary>
    public IEnumerator Fill(LocalProfile profile)
    {
        Forget();
        yield return Ask(profile);
        IsFilled = true;
    }

    /// <summary>Marks the ranking as outdated. The old list stays until the new one has loaded.</summary>
    public virtual void Forget() => IsFilled = false;

    protected abstract IEnumerator Ask(LocalProfile profile);

    protected abstract void ShowOn(BestBanner banner, int index);
}
