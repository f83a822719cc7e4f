using Duskroll.Home;
using Duskroll.Services;

namespace Duskroll.Shell;

/// <summary>The server has moved on: only a newer version of the game may talk to it.</summary>
public sealed class GameUpdate : NoticeScreen
{
    public GameUpdate() : base(Texts.NewVersion) =>
        (Headline, Sentence, Pressed) = (Texts.NewTracks, Texts.NewTracksMore, OpenUpdateURL);

    /// <summary>Where the game is to be had.</summary>
    public void OpenUpdateURL() => GamePages.Visit(AppRater.StoreUrl);

    /// <summary>The server tells the address, if there is one.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        Action = AppRater.StoreUrl == "" ? "" : Texts.Update;
    }
}
