using System.Text.Json;
using Duskroll.Core;
using Duskroll.LocalServer.Content;

namespace Duskroll.LocalServer.Accounts.People;

/// <summary>Names of the simulated players, the legions that exist from the first day, and those that are created when an opponent is
/// missing.</summary>
public sealed record PeoplePlan(
    string[] Names, string[] Bynames, string[] Titles, PeoplePlan.Legion[] Legions, PeoplePlan.Legion[] Reserves)
{
    public static PeoplePlan Read() =>
        ServerTexts.Read(Path.Combine(ContentFolder.Find("server") ?? "", "people.json"))
            .Deserialize<PeoplePlan>(JsonSerializerOptions.Web)!;

    /// <summary>The members come from this league and its neighbours. Records are referred to by name.</summary>
    public sealed record Legion(
        string Name, string League, int Members, int Type, string MinimumRank, string Colours, string Sign,
        Dictionary<string, string> Description);
}
