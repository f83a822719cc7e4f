using Duskroll.Data;

namespace Duskroll.Battle.Net;

/// <summary>The places at which the tanks of a match enter its map, in the order the scene gives them.</summary>
public sealed class SpawnPoints(TankNetworkManager match)
{
    private readonly List<TankSpawnPoint> _all = [];
    private readonly List<TankSpawnPoint> _candidates = [];

    [ForTests]
    public void Add(TankSpawnPoint point) => _all.Add(point);

    public void Clear() => _all.Clear();

    /// <summary>Takes over those of the loaded map that suit the mode. The ones without a team lie all over the map: where there are
    /// teams, nobody enters there, and without teams everybody does, also the offline player, who always has one.</summary>
    public void Find()
    {
        var points = match.Host.Scenes.FindAll<TankSpawnPoint>().ToList();
        var isTeams = match.GameRules is { IsTeams: true };
        var suits = points.Exists(point => point.Team != GameTeam.None == isTeams);
        _all.AddRange(points.Where(point => !suits || point.Team != GameTeam.None == isTeams));
    }

    /// <summary>The place for a tank of a team: far from the others who may spawn there, and not just taken. Unless the first
    /// point is asked for, equal places take turns by chance.</summary>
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

    /// <summary>The distance to the nearest tank that may spawn there too; none when the point was just taken.</summary>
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
