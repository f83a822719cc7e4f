using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>Spawn points of a match, in the scene's order.</summary>
public sealed class SpawnPoints(TankNetworkManager match)
{
    private readonly List<TankSpawnPoint> _all = [];
    private readonly List<TankSpawnPoint> _candidates = [];

    [ForTests]
    public void Add(TankSpawnPoint point) => _all.Add(point);

    public void Clear()
    {
        _all.Clear();
        _candidates.Clear();
    }

    /// <summary>Finds the map's spawn points that suit the mode: team modes use those with a team, others those without.</summary>
    public void Find()
    {
        var points = match.Host.Scenes.FindAll<TankSpawnPoint>().ToList();
        var isTeams = match.GameRules is { IsTeams: true };
        var suits = points.Exists(point => point.Team != GameTeam.None == isTeams);
        _all.AddRange(points.Where(point => !suits || point.Team != GameTeam.None == isTeams));
    }

    /// <summary>Selects a spawn point for a team: the farthest from other tanks that isn't in use. Equal ones are chosen at random, unless
    /// the first is requested.</summary>
    public SceneObject? Select(GameTeam team, bool firstPoint)
    {
        var forAll = match.GameRules is { Mode: not GameMode.HardcoreDeathMatch };
        _candidates.Clear();
        foreach (var point in _all)
        {
            if (point.Team == team || (point.Team == GameTeam.None && forAll))
                _candidates.Add(point);
        }
        if (_candidates.Count == 0)
            return null;
        if (!firstPoint)
            Utils.RandomizeItems(_candidates);
        var best = _candidates[0];
        var bestScore = -float.MaxValue;
        foreach (var point in _candidates)
        {
            if (ScoreOf(point) is { } score && score > bestScore)
                (best, bestScore) = (point, score);
        }
        return best.Pick();
    }

    /// <summary>Distance to the nearest tank that can use the same point, or null when the point is in use.</summary>
    private float? ScoreOf(TankSpawnPoint point)
    {
        var score = float.MaxValue;
        foreach (var client in match.SpawnedOnServer.Values)
        {
            if (!client.IsValid || (point.Team != GameTeam.None && client.TankController!.Team != point.Team))
                continue;
            if (point.IsInUse(client.TankController!.Object.Position, out var distance))
                return null;
            score = MathF.Min(score, distance);
        }
        return score;
    }
}
