/*
 * Lists the pending invitations from the profile's legion data. Each visit requests that data
 * again, and Refresh fills the rows from whatever the profile holds at that time, so older
 * invitations can show until the update arrives.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Social.Mail.Windows;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Mail page with the legions' invitations. Only for players without a legion.</summary>
public sealed class ClanInvites : MailPage
{
    private readonly RowList<ClanInviteItem> _invites = new(static () => new ClanInviteItem(), new VerticalLayout { Spacing = 10 });
    private readonly Label _none = new(Texts.NobodyInvited, Look.Note) { Anchor = Anchor.Fill, Align = Anchor.Centre };

    public ClanInvites() => Children = [new ScrollView { Anchor = Anchor.Fill, Margins = new(40, 14, 40, 16), Content = _invites }, _none];

    public override string Caption => Texts.Invitations;

    public override int Order => 20;

    /// <summary>
    /// False while no profile is loaded. The level limit is inclusive: a player exactly at the
    /// minimum level sees the page.
    /// </summary>
    public override bool IsThere =>
        App.UserProfile is { HasClan: false } profile && profile.PlayerLevel.Level >= App.Clan.MinLevelToJoinClan;

    public override int NewCount => App.UserProfile?.PlayerClan?.PendingInvites?.Count ?? 0;

    public override void Refresh(LocalProfile profile)
    {
        // Missing legion data counts as an empty list, so the note shows then, too.
        var invites = profile.PlayerClan?.PendingInvites ?? [];
        _invites.Show(invites, static (row, clan) => row.Init(clan));
        _none.Active = invites.Count == 0;
    }

    /// <summary>Fetches the invitations at each visit.</summary>
    protected override void OnEnabled() => App.UpdatePlayerClan();
}
