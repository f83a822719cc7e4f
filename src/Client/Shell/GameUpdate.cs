using Duskroll.Home;
using Duskroll.Services;

namespace Duskroll.Shell;

/// <summary>Game and server are of different versions: the older one has to be updated.</summary>
public sealed class GameUpdate() : NoticeScreen(Texts.NewVersion)
{
    /// <summary>The server is the older one. The player can only ask whoever runs it, and try again.</summary>
    public bool IsServerOld { get; set; }

    /// <summary>Pressed when the server may have been updated.</summary>
    public Action? Retry { get; set; }

    /// <summary>Where the game is to be had.</summary>
    public void OpenUpdateURL() => GamePages.Visit(AppRater.StoreUrl);

    /// <summary>The server tells the address, if there is one.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (IsServerOld)
            (Headline, Sentence, Action, Pressed) = (Texts.OldServer, Texts.OldServerMore, Texts.TryAgain, Retry);
        else
            (Headline, Sentence, Action, Pressed) = (Texts.NewTracks, Texts.NewTracksMore, AppRater.StoreUrl == "" ? "" : Texts.Update, OpenUpdateURL);
    }
}
