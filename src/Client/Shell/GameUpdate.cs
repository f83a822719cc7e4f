using Duskroll.Home;
using Duskroll.Services;

namespace Duskroll.Shell;

/// <summary>Screen for a game and a server of different versions: the older one has to be updated.</summary>
public sealed class GameUpdate() : NoticeScreen(Texts.NewVersion)
{
    /// <summary>True when the server is the older one. Then the button only retries.</summary>
    public bool IsServerOld { get; set; }

    /// <summary>Called by the button while <see cref="IsServerOld"/> is true.</summary>
    public Action? Retry { get; set; }

    /// <summary>Opens the download page.</summary>
    public void OpenUpdateURL() => GamePages.Visit(AppRater.StoreUrl);

    /// <summary>Without a download address from the server there is no button, and the sentence names who has the new version.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (IsServerOld)
            (Headline, Sentence, Action, Pressed) = (Texts.OldServer, Texts.OldServerMore, Texts.TryAgain, Retry);
        else if (AppRater.StoreUrl == "")
            (Headline, Sentence, Action) = (Texts.NewTracks, Texts.NewTracksFromHost, "");
        else
            (Headline, Sentence, Action, Pressed) = (Texts.NewTracks, Texts.NewTracksMore, Texts.Update, OpenUpdateURL);
    }
}
