using System.Text.Json;

namespace Duskroll.LocalServer.Accounts.Legions;

/// One week's war between two legions, from Tuesday to Sunday.
public sealed class LegionWar
{
    public UniqueId Id { get; init; }

    public int Week { get; init; }

    public Side One { get; init; } = new();

    public Side Other { get; init; } = new();

    /// How the common battles went for the first side: a "W" or an "L" for each.
    public string Clashes { get; set; } = "";

    /// The common battle that is fought now.
    public UniqueId? Battle { get; set; }

    public bool IsOver { get; set; }

    public DateTime Start => StartOf(Week);

    public DateTime End => EndOf(Week);

    /// On Monday the legions choose.
    public static DateTime StartOf(int week) => Player.MondayOf(week).AddDays(1);

    public static DateTime EndOf(int week) => Player.MondayOf(week + 1);

    public bool Concerns(UniqueId legion) => One.Legion == legion || Other.Legion == legion;

    public Side SideOf(UniqueId legion) => One.Legion == legion ? One : Other;

    public Side AgainstIt(UniqueId legion) => One.Legion == legion ? Other : One;

    /// The common battles as one of the sides tells of them.
    public string ClashesOf(UniqueId legion) => One.Legion == legion ? Clashes : string.Concat(Clashes.Select(static result => result == 'W' ? 'L' : 'W'));

    public int WinsOf(UniqueId legion) => ClashesOf(legion).Count('W'.Equals);

    public LegionWar Copy() => JsonSerializer.Deserialize<LegionWar>(Pack(), AccountFile.Form)!;

    public byte[] Pack() => JsonSerializer.SerializeToUtf8Bytes(this, AccountFile.Form);

    /// A legion with those who were in it when the war began: who joins later fights in the next one.
    public sealed class Side
    {
        public UniqueId Legion { get; init; }

        /// For when it has ended since.
        public string Name { get; init; } = "";

        public List<UniqueId> Fighters { get; init; } = [];

        /// Without what the common battles add; known once the war is over.
        public long? Score { get; set; }

        public int MedalsWon { get; set; }
    }
}
