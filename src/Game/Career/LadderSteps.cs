namespace Duskroll.Career;

/// <summary>Look-ups shared by the tables of levels, ranks, leagues and VIP levels.</summary>
internal static class LadderSteps
{
    /// <summary>The last step whose threshold the value reaches, or null. Thresholds needn't be ascending.</summary>
    public static T? LastReached<T>(this IEnumerable<T> steps, int value, Func<T, int> threshold)
        where T : class =>
        steps.LastOrDefault(step => value >= threshold(step));

    /// <summary>The step at a distance from this one; null beyond the ends or for a step of another table.</summary>
    public static T? Neighbour<T>(this IList<T> steps, T step, int distance)
        where T : class
    {
        var place = steps.IndexOf(step);
        var wanted = place + distance;
        return place >= 0 && wanted >= 0 && wanted < steps.Count ? steps[wanted] : null;
    }

    /// <summary>The steps after <paramref name="former"/>, up to and including <paramref name="reached"/>.</summary>
    public static IEnumerable<T> Between<T>(this IList<T> steps, T former, T reached) =>
        steps.Take(steps.IndexOf(reached) + 1).Skip(steps.IndexOf(former) + 1);

    /// <summary>The step that unlocks something; null for the first one, which everybody has.</summary>
    public static T? Requirement<T>(this UniquelyIdentifiedList<T> steps, UniqueId id)
        where T : class, IUniquelyIdentified =>
        steps.IndexOf(id) is > 0 and var place ? steps[place] : null;
}
