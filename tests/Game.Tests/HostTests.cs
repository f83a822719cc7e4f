using System.Reflection;
using Duskroll.LocalServer.Accounts;
using Duskroll.Tools;

namespace Duskroll.Tests;

/// <summary>Account and chat server run on threads without a game's host. Code that they call must not use <c>Host.Current</c>, which would
/// throw there.</summary>
public sealed class HostTests
{
    /// <summary>These use the host only if an argument is missing, which the servers always pass.</summary>
    private static readonly string[] _told =
    [
        "Activity.get_Now", "Activity.get_Participant", "BuyableInfo.ApplyTankTierPriceMultiplier", "Picture.get_Drawing",
        "RandomGenerator..ctor",
    ];

    [Fact]
    public void NothingThatTheAccountServerCallsAsksForAHost()
    {
        var server = typeof(AccountServer).Assembly;
        var shared = CompiledCode.Own[Array.IndexOf(CompiledCode.Own, server)..];
        var callers = (
            from type in shared.SelectMany(static assembly => assembly.GetTypes())
            from method in type.GetMembers(CompiledCode.All).OfType<MethodBase>()
            from called in CompiledCode.NamedBy(method).OfType<MethodBase>()
            select (Called: CompiledCode.Plain(called), method)).ToLookup(static call => call.Called, static call => call.method);

        // Searches the call graph backwards from <c>Host.Current</c>, and keeps the path for each method.
        var asked = typeof(Host).GetProperty(nameof(Host.Current))!.GetMethod!;
        var ways = new Dictionary<MethodBase, string> { [asked] = NameOf(asked) };
        var due = new Queue<MethodBase>([asked]);
        while (due.TryDequeue(out var method))
        {
            foreach (var caller in callers[method].Where(caller => !_told.Contains(NameOf(caller)) && caller.DeclaringType != typeof(Host)))
            {
                if (ways.TryAdd(caller, $"{NameOf(caller)} > {ways[method]}") && caller.DeclaringType!.Assembly != server)
                    due.Enqueue(caller);
            }
        }
        Assert.True(ways.Count > 100);
        var wrong = ways.Where(way => way.Key.DeclaringType is { Namespace: { } folder } type && type.Assembly == server
            && (folder.StartsWith("Duskroll.LocalServer.Accounts", StringComparison.Ordinal) || folder == "Duskroll.LocalServer.Chat"))
            .Select(static way => way.Value).ToList();
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    private static string NameOf(MethodBase method) => $"{method.DeclaringType?.Name}.{method.Name}";
}
