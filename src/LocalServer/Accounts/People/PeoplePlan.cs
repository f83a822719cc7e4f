using System.Text.Json;
using Duskroll.Core;
using Duskroll.LocalServer.Content;

namespace Duskroll.LocalServer.Accounts.People;

/// <summary>How the people of this server are called, the legions that live here from the first day, and those that come into being
/// when somebody needs an enemy.</summary>
public sealed record PeoplePlan(
    string[] Names, string[] Bynames, string[] Titles, PeoplePlan.Legion[] Legions, PeoplePlan.Legion[] Reserves)
{
    public static PeoplePlan Read() =>
        ServerTexts.Read(Path.Combine(ContentFolder.Find("server") ?? "", "people.json"))
            .Deserialize<PeoplePlan>(JsonSerializerOptions.Web)!;

    /// <summary>Its members fight in this league and the ones beside it. All records are told by name.</summary>
    public sealed record Legion(
        string Name, string League, int Members, int Type, string MinimumRank, string Colours, string Sign,
        Dictionary<string, string> Description);
}
