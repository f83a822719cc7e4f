using System.Collections;
using System.Globalization;
using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Windows;

/// <summary>A player in a ranking.</summary>
public sealed class PlayerLeaderboardItem : RankingRow
{
    private readonly Image _rank = new() { Size = new(48), StopsPointer = false, Anchor = Anchor.Left, Position = new(112, 0) };
    private readonly Image _flag = new() { Anchor = Anchor.Left, Position = new(178, 0), Size = new(39, 26), StopsPointer = false };
    private PlayerLeaderboardInfo _info = new();

    public PlayerLeaderboardItem()
    {
        NameRoom = (236, 300);
        Object.AddChild(_rank.Object);
        Object.AddChild(_flag.Object);
        Run = ItemClicked;
    }

    /// <summary>Called by a click; returns a routine to wait for, or null.</summary>
    public Func<UniqueId, IEnumerator?>? EventItemClicked { get; set; }

    public void SetUp(PlayerLeaderboardInfo info)
    {
        _info = info;
        (Alpha, Interactable) = (info.isOffsetItem ? 0 : 1, !info.isOffsetItem);
        if (info.isOffsetItem)
            return;
        _rank.Picture = info.rank;
        (_flag.Picture, _flag.Active) = (info.flag, info.flag != null);
        Show(Number(info.position), info.name ?? "",
            long.TryParse(info.score, NumberStyles.Integer, CultureInfo.InvariantCulture, out var score) ? score : 0,
            info.isPlayer, info.showTournamentMessage ? Texts.PlayToTakePart : "");
    }

    public IEnumerator? ItemClicked() => EventItemClicked?.Invoke(_info.publicId);

    /// <summary>Returns 0 for a player without a place.</summary>
    private static int Number(string? position) =>
        int.TryParse(position, NumberStyles.Integer, CultureInfo.InvariantCulture, out var place) ? Math.Max(0, place) : 0;

    /// <summary>Data of a row.</summary>
    public sealed class PlayerLeaderboardInfo
    {
        public UniqueId publicId;
        public string? position, name, score;
        public Picture? flag, rank;
        public bool isPlayer;

        /// <summary>True for an empty row that leaves room below the last one.</summary>
        public bool isOffsetItem;

        /// <summary>True when the player hasn't fought this week.</summary>
        public bool showTournamentMessage;
    }
}
