using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>What players see on the way into a battle.</summary>
public interface IBattleAnnouncer
{
    /// <summary>Whether what was seen before still shines through.</summary>
    bool IsComing { get; }

    /// <summary>From now on it announces this battle.</summary>
    void ShowBattle(PlayData play, MapSceneData map);

    /// <summary>The battle is there, and will be seen in so many seconds.</summary>
    void FinishedLoadingLevel(float seconds);
}
