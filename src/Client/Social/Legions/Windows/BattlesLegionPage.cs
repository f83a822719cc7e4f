using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records.Clans;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>The last wars of the player's own legion.</summary>
public sealed class BattlesLegionPage : ProfileWidget
{
    private readonly RowList<ClanWarCellView> _wars = new(static () => new ClanWarCellView(), new VerticalLayout { Spacing = 10 });
    private readonly Label _nothing = new(Look.Note with { Size = 27 }) { Anchor = Anchor.Fill, Align = Anchor.Centre };
    private ClanWarResults _clanWarResults = new();
    private UniqueId _askedFor;

    public BattlesLegionPage()
    {
        Anchor = Anchor.Fill;
        Children = [new ScrollView { Anchor = Anchor.Fill, Margins = new(40, 196, 40, 20), Content = _wars }, _nothing];
    }

    /// <summary>A failed question leaves what was known.</summary>
    protected override void OnEnabled() => _askedFor = UniqueId.Empty;

    protected override void Refresh(LocalProfile profile)
    {
        var clan = profile.PlayerClan?.Clan?.publicId ?? UniqueId.Empty;
        if (clan != _askedFor)
        {
            (_askedFor, _clanWarResults) = (clan, new());
            if (clan != UniqueId.Empty)
                App.GetLastClanWarsResults(clan).Then(results => _clanWarResults = clan == _askedFor ? results! : _clanWarResults);
        }
        var wars = _clanWarResults.clanWarBattles ?? [];
        _wars.Show(wars, static (row, war) => row.Setup(war));
        _nothing.Text = clan == UniqueId.Empty ? Texts.NoLegionNoWar : wars.Count == 0 ? Texts.NotFoughtYet : "";
    }
}
