namespace Duskroll.Career;

/// <summary>What the tables of levels, ranks, leagues and VIP levels have in common.</summary>
internal static class LadderSteps
{
    /// <summary>The last step whose threshold the value reaches. Every step counts, also behind one that is out of reach.</summary>
    public static T? LastReached<T>(this IEnumerable<T> steps, int value, Func<T, int> threshold)
        where T : class =>
        steps.LastOrDefault(step => value >= threshold(step));

    /// <summary>The step so many places further, or none at the end or for a step of another table.</summary>
    public static T? Neighbour<T>(this IList<T> steps, T step, int distance)
        where T : class
    {
        var place = steps.IndexOf(step);
        var wanted = place + distance;
        return place >= 0 && wanted >= 0 && wanted < steps.Count ? steps[wanted] : null;
    }

    /// <summary>The steps that somebody takes on the way from one to another, with the last.</summary>
    public static IEnumerable<T> Between<T>(this IList<T> steps, T former, T reached) =>
        steps.Take(steps.IndexOf(reached) + 1).Skip(steps.IndexOf(former) + 1);

    /// <summary>What a lock with this id asks for. The first step is everybody's, so it asks for nothing.</summary>
    public static T? Requirement<T>(this UniquelyIdentifiedList<T> steps, UniqueId id)
        where T : class, IUniquelyIdentified =>
        steps.IndexOf(id) is > 0 and var place ? steps[place] : null;
}
