using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>The loading screen of a battle.</summary>
public interface IBattleAnnouncer
{
    /// <summary>True while the loading picture fades in over the previous scene.</summary>
    bool IsFadingIn { get; }

    /// <summary>Shows the play and the map that is loaded.</summary>
    void ShowBattle(PlayData play, MapSceneData map);

    /// <summary>The battle is loaded and will be shown after this delay.</summary>
    void FinishedLoadingLevel(float seconds);
}
