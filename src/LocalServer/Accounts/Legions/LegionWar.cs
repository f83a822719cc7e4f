using System.Text.Json;

namespace Duskroll.LocalServer.Accounts.Legions;

/// <summary>One week's war between two legions, from Tuesday to Sunday.</summary>
public sealed class LegionWar
{
    public UniqueId Id { get; init; }

    public int Week { get; init; }

    public Side One { get; init; } = new();

    public Side Other { get; init; } = new();

    /// <summary>How the common battles went for the first side: a "W" or an "L" for each.</summary>
    public string Clashes { get; set; } = "";

    /// <summary>The common battle that is fought now.</summary>
    public UniqueId? Battle { get; set; }

    public bool IsOver { get; set; }

    public DateTime Start => StartOf(Week);

    public DateTime End => EndOf(Week);

    /// <summary>On Monday the legions choose.</summary>
    public static DateTime StartOf(int week) => Player.MondayOf(week).AddDays(1);

    public static DateTime EndOf(int week) => Player.MondayOf(week + 1);

    public bool Concerns(UniqueId legion) => One.Legion == legion || Other.Legion == legion;

    public Side SideOf(UniqueId legion) => One.Legion == legion ? One : Other;

    public Side AgainstIt(UniqueId legion) => One.Legion == legion ? Other : One;

    /// <summary>The common battles as one of the sides tells of them.</summary>
    public string ClashesOf(UniqueId legion) =>
        One.Legion == legion ? Clashes : string.Concat(Clashes.Select(static result => result == 'W' ? 'L' : 'W'));

    public int WinsOf(UniqueId legion) => ClashesOf(legion).Count('W'.Equals);

    public LegionWar Copy() => JsonSerializer.Deserialize<LegionWar>(Pack(), AccountFile.Form)!;

    public byte[] Pack() => JsonSerializer.SerializeToUtf8Bytes(this, AccountFile.Form);

    /// <summary>A legion with those who were in it when the war began: who joins later fights in the next one.</summary>
    public sealed class Side
    {
        public UniqueId Legion { get; init; }

        public string Name { get; init; } = "";

        public UniqueId Colours { get; init; }

        public UniqueId Sign { get; init; }

        public List<UniqueId> Fighters { get; init; } = [];

        /// <summary>Without what the common battles add; known once the war is over.</summary>
        public long? Score { get; set; }

        public int MedalsWon { get; set; }

        /// <summary>What is still known of it when it has ended since.</summary>
        public Legion Recall() => new() { Id = Legion, Name = Name, Colours = Colours, Sign = Sign };
    }
}
