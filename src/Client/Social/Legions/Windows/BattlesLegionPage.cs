using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records.Clans;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Results of the last wars of the player's legion.</summary>
public sealed class BattlesLegionPage : ProfileWidget
{
    private readonly RowList<ClanWarCellView> _wars = new(static () => new ClanWarCellView(), new VerticalLayout { Spacing = 10 });
    private readonly Label _nothing = new(Look.Note with { Size = 27 }) { Anchor = Anchor.Fill, Align = Anchor.Centre };

    /// <summary>Null until the server has answered.</summary>
    private ClanWarResults? _clanWarResults;
    private UniqueId _clan;

    /// <summary>The profile for which the results were last requested. Each synchronisation, such as that at a war's start and end, brings
    /// a new one.</summary>
    private LocalProfile? _asked;

    public BattlesLegionPage()
    {
        Anchor = Anchor.Fill;
        Children = [new ScrollView { Anchor = Anchor.Fill, Margins = new(40, 196, 40, 20), Content = _wars }, _nothing];
    }

    /// <summary>Fetches the results at each visit. The old ones stay until the answer, and when there is none.</summary>
    protected override void OnEnabled() => _asked = null;

    protected override void Refresh(LocalProfile profile)
    {
        var clan = profile.PlayerClan?.Clan?.publicId ?? UniqueId.Empty;
        if (clan != _clan)
            (_clan, _clanWarResults, _asked) = (clan, null, null);
        if (clan != UniqueId.Empty && profile != _asked)
        {
            _asked = profile;
            App.GetLastClanWarsResults(clan).Then(results => _clanWarResults = clan == _clan ? results : _clanWarResults);
        }
        var wars = _clanWarResults?.clanWarBattles ?? [];
        _wars.Show(wars, static (row, war) => row.Setup(war));
        _nothing.Text = clan == UniqueId.Empty ? Texts.NoLegionNoWar : _clanWarResults != null && wars.Count == 0 ? Texts.NotFoughtYet : "";
    }
}
