using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>An invitation to a legion. Its name opens the legion.</summary>
public sealed class ClanInviteItem : Panel
{
    private readonly BadgeItemUI _badge = new(74);
    private readonly WaitButton _clanName = new("", new(new(Color.Clear), Look.Ink)) { Grow = 1, Height = 90, Shines = false };
    private readonly Label _name = new(Look.Strong)
    {
        Anchor = Anchor.TopEdge, Margins = new(0, 12, 0, 0), Height = 36, HasMarkup = false, Wraps = false,
    };
    private readonly SmallButton _accept = new(Texts.Join, Look.Claim);
    private readonly SmallButton _decline = new(Texts.Decline, Look.Quiet);
    private UniqueId _clanId;

    public ClanInviteItem() : base(new PanelStyle(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall })
    {
        Height = 102;
        Components.Add(new HorizontalLayout { Padding = new(18, 0), Spacing = 18, Align = Anchor.Left, Stretch = false });
        _clanName.Children = [_name, new Label(Texts.WouldLikeYou, Look.Small with { Size = 21 })
        {
            Anchor = Anchor.BottomEdge, Margins = new(0, 0, 0, 12), Height = 30, Wraps = false,
        }];
        Children = [_badge, _clanName, _accept, _decline];
    }

    public void Init(PlayerClanData.PlayerClans info)
    {
        // The buttons say the same as before: the second press of a double click would answer the next invitation, too.
        if (_clanId != default && _clanId != info.publicId)
        {
            _accept.IgnorePresses(_accept.ReadTime);
            _decline.IgnorePresses(_decline.ReadTime);
        }
        _clanId = info.publicId;
        _badge.UpdateBadge(info.background, info.pattern);
        _name.Text = info.name ?? "";
        _clanName.Run = () => LegionWindow.Open(info.publicId);
        (_accept.Run, _decline.Run) = (() => Answer(info.publicId, true), () => Answer(info.publicId, false));
    }

    /// <summary>Accepts or declines. After joining, the legion's page opens, unless the player has opened another screen.</summary>
    private static Task Answer(UniqueId clanId, bool isComing)
    {
        var below = App.ScreenManager?.Top;
        return App.ApproveOrDenyMembershipInvitation(clanId, isComing).Then(_ =>
        {
            // Joining ends all invitations. Until the legion is loaded, the page would go on offering them.
            App.UserProfile?.PlayerClan?.PendingInvites?.RemoveAll(clan => isComing || clan.publicId == clanId);
            App.UpdatePlayerClan();
            if (isComing && App.ScreenManager?.Top == below)
                Players.Windows.LocalUserProfileWindow.Open(Players.Windows.LocalUserProfileWindow.LocalUserProfileWindows.Legion);
        });
    }
}
