using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// What players see on the way into a battle.
public interface IBattleAnnouncer
{
    /// Whether what was seen before still shines through.
    bool IsComing { get; }

    /// From now on it announces this battle.
    void ShowBattle(PlayData play, MapSceneData map);

    /// The battle is there, and will be seen in so many seconds.
    void FinishedLoadingLevel(float seconds);
}
