using System.Text.Json;

namespace Duskroll.LocalServer.Accounts.Legions;

/// <summary>A war between two legions, from Tuesday to Sunday of one week.</summary>
public sealed class LegionWar
{
    public UniqueId Id { get; init; }

    public int Week { get; init; }

    public Side One { get; init; } = new();

    public Side Other { get; init; } = new();

    /// <summary>Results of the clashes for the first side: a "W" or an "L" for each.</summary>
    public string Clashes { get; set; } = "";

    /// <summary>Id of the running clash.</summary>
    public UniqueId? Battle { get; set; }

    public bool IsOver { get; set; }

    public DateTime Start => StartOf(Week);

    public DateTime End => EndOf(Week);

    /// <summary>Monday is for preparing.</summary>
    public static DateTime StartOf(int week) => Player.MondayOf(week).AddDays(1);

    public static DateTime EndOf(int week) => Player.MondayOf(week + 1);

    public bool Concerns(UniqueId legion) => One.Legion == legion || Other.Legion == legion;

    public Side SideOf(UniqueId legion) => One.Legion == legion ? One : Other;

    public Side AgainstIt(UniqueId legion) => One.Legion == legion ? Other : One;

    /// <summary>Results of the clashes for this legion, in the form of <see cref="Clashes"/>.</summary>
    public string ClashesOf(UniqueId legion) =>
        One.Legion == legion ? Clashes : string.Concat(Clashes.Select(static result => result == 'W' ? 'L' : 'W'));

    public int WinsOf(UniqueId legion) => ClashesOf(legion).Count('W'.Equals);

    public LegionWar Copy() => JsonSerializer.Deserialize<LegionWar>(Pack(), AccountFile.Form)!;

    public byte[] Pack() => JsonSerializer.SerializeToUtf8Bytes(this, AccountFile.Form);

    /// <summary>One side, with its members at the beginning of the war; those who join later fight in the next one.</summary>
    public sealed class Side
    {
        public UniqueId Legion { get; init; }

        public string Name { get; init; } = "";

        public UniqueId Colours { get; init; }

        public UniqueId Sign { get; init; }

        public List<UniqueId> Fighters { get; init; } = [];

        /// <summary>Without the bonus for clashes. Null until the war is over.</summary>
        public long? Score { get; set; }

        public int MedalsWon { get; set; }

        /// <summary>Stands in for a legion that no longer exists.</summary>
        public Legion Recall() => new() { Id = Legion, Name = Name, Colours = Colours, Sign = Sign };
    }
}
