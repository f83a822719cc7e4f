using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Social.Legions.Windows;

/// The legions that have invited the player, for his letters and for who looks for one.
public sealed class ClanInvites : ProfileWidget
{
    private readonly RowList<ClanInviteItem> _invites = new(static () => new ClanInviteItem(), new VerticalLayout { Spacing = 10 });
    private readonly Label _none = new(Texts.NobodyInvited, Look.Note) { Anchor = Anchor.Fill, Align = Anchor.Centre };

    public ClanInvites()
    {
        Anchor = Anchor.Fill;
        Children = [new ScrollView { Anchor = Anchor.Fill, Content = _invites }, _none];
    }

    /// The lists are fetched each time that somebody looks.
    protected override void OnEnabled() => App.UpdatePlayerClan();

    protected override void Refresh(LocalProfile profile)
    {
        var invites = profile.PlayerClan?.PendingInvites ?? [];
        _invites.Show(invites, static (row, clan) => row.Init(clan));
        _none.Active = invites.Count == 0;
    }
}
