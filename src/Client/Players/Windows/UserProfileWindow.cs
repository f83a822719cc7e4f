using System.Collections;
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Text;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Social.Legions;
using Duskroll.Social.Legions.Windows;
using Duskroll.Ui;

namespace Duskroll.Players.Windows;

/// <summary>Another player's profile: tank, name, legion, statistics and medals, and the actions that the player may take in a
/// legion.</summary>
public partial class UserProfileWindow : Window
{
    /// <summary>Length of a gun that doesn't cover the statistics, in metres.</summary>
    private const float UsualReach = 3.5f;

    private static readonly Parade.View _view = new(new(0, 1.25f, -12.8f), new(0.3f, 0.95f, 0), 36);

    private Profile? _userProfile;
    private FlagData? _currentFlag;
    private bool _isSureToKick;

    public UserProfileWindow() => LeavesGroundFree = true;

    /// <summary>Opens a profile above the current screen; the player's own has another screen. Returns a routine to wait for, or
    /// null.</summary>
    public static IEnumerator? Open(UniqueId publicId)
    {
        if (App.ScreenManager is not { } menus)
            return null;
        if (publicId == App.UserProfile?.PublicId)
        {
            LocalUserProfileWindow.Open();
            return null;
        }
        var below = menus.Top;
        return App.GetPublicUserProfile(publicId).Then(record =>
        {
            // The player may have opened another screen meanwhile.
            if (!menus.Exists() || menus.Top != below)
                return;
            var window = menus.Take<UserProfileWindow>();
            window.Setup(record!.Create(App.UserProfileData));
            menus.AppendWindow(window);
        });
    }

    public virtual void Setup(Profile userProfile)
    {
        _userProfile = userProfile;
        (_userName.Text, _rank.Picture, _rankName.Text) = (userProfile.Nickname, userProfile.Rank.Sprite, userProfile.Rank.Title);
        ShowLevel(userProfile);
        SetUpMedals(userProfile);
        ShowStats(userProfile.Stats);
        _tankName.Text = userProfile.EquippedTank?.Title ?? "";
        SetFlag(userProfile.CountryFlag);
        ShowLeague(userProfile);
        SetClan();
        SetButtons();
    }

    public virtual void SetFlag(FlagData? flagData)
    {
        _currentFlag = flagData;
        (_flag.Picture, _flag.Active, _country.Text) = (flagData?.Sprite, flagData != null, flagData?.Title ?? "");
    }

    /// <summary>Shows the legion and the player's role in it.</summary>
    public virtual void SetClan()
    {
        var clan = _userProfile?.PlayerClan?.Clan;
        (_clanName.Text, _clanName.Active, _clanBadge.Active) = (clan?.name ?? "", clan != null, clan != null);
        _clanBadge.UpdateBadge(clan?.background ?? default, clan?.pattern ?? default);
        _clanWords.Margins = new(clan == null ? 0 : 78, 0, 0, 0);
        _clanTitle.Text = clan == null ? Texts.NoLegion : App.CommonLocalizedTexts.GetClanMembership(GetLevelInClan(_userProfile!, clan));
    }

    public virtual void SetButtons()
    {
        if (_userProfile == null || App.UserProfile is not { } player)
            return;
        var rights = MemberRights.Of(player, _userProfile, App.Clan);
        (_kickLine.Active, _kickOut.Active, _demote.Active, _promote.Active, _viewClan.Active, _invite.Active) =
            (rights.Kick, rights.Kick, rights.Demote, rights.Promote, rights.ViewClan, rights.Invite);
        var level = player.PlayerClan?.GetPlayerLevel(_userProfile.PublicId) ?? 1;
        _promote.Note = Texts.ToLevel.GetLocalized(App.CommonLocalizedTexts.GetClanMembership(level + 1));
        _demote.Note = Texts.ToLevel.GetLocalized(App.CommonLocalizedTexts.GetClanMembership(level - 1));
        _legionPanel.Active = rights.IsAny;
        // Without actions the medals take the whole width.
        _medalsPanel.Margins = new(40, 0, rights.IsAny ? 40 + LegionWidth + 20 : 40, BottomEdge);
    }

    public override void Show()
    {
        base.Show();
        ShowTank();
    }

    public override void Dismiss()
    {
        base.Dismiss();
        Parade.Current?.End();
    }

    /// <summary>Opens the legion of the displayed player.</summary>
    protected IEnumerator? ShowLegionPopUp() => _userProfile?.PlayerClan?.Clan is { } clan ? LegionWindow.Open(clan.publicId) : null;

    /// <summary>Points from an earlier week count as none.</summary>
    protected static (LeagueData League, int Score) GetLeague(Profile profile) =>
        profile.SubLeague is { Length: > 0 } && profile.CurrentLeagueWeek == App.UserProfile?.CurrentLeagueWeek
            ? (profile.League, profile.LeagueScore)
            : (App.Leagues[0], 0);

    /// <summary>Shows the player's tank; one with a long gun stands further back.</summary>
    protected virtual void ShowTank()
    {
        if (_userProfile?.EquippedTank is not { } tank)
        {
            Parade.Current?.Show(_view);
            return;
        }
        var more = MathF.Max(0, TankDesigns.Current.Of(tank.Data).Reach - UsualReach);
        Parade.Current?.Show(_view, new Parade.Entry(
            tank.Data, more * new Vector2(-0.42f, 1.4f), 134,
            (TankPatternData?)tank.EquippedPattern?.Data, (TankDecalData?)tank.EquippedDecal?.Data, tank));
    }

    /// <summary>Another legion's record has no list of members, only this player's level.</summary>
    private static int GetLevelInClan(Profile profile, PlayerClanData.PlayerClan clan) =>
        profile is LocalProfile || profile.PublicId == clan.ownerPublicID
            ? profile.PlayerClan!.GetPlayerLevel(profile.PublicId)
            : clan.levelInClan;

    private IEnumerator? KickPlayer()
    {
        if (_isSureToKick)
        {
            _isSureToKick = false;
            return Change(App.KickMember);
        }
        PopUp.Build().WithChoice(Texts.SendAwayTitle, Texts.SendAwayQuestion.GetLocalized(Markup.Escape(_userProfile?.Nickname ?? "")),
            Texts.Keep, Texts.SendAway, () =>
        {
            _isSureToKick = true;
            _kickOut.Click();
        }).Show();
        return null;
    }

    private IEnumerator? PromotePlayer() => Change(static (clan, player) => App.PromoteOrDemoteMember(clan, player, true));

    private IEnumerator? DemotePlayer() => Change(static (clan, player) => App.PromoteOrDemoteMember(clan, player, false));

    private IEnumerator? InvitePlayer()
    {
        var name = _userProfile?.Nickname ?? "";
        return Change(App.InviteForMembership)?.Then(() => App.ShowMessage(Texts.IsInvited.GetLocalized(Markup.Escape(name))));
    }

    /// <summary>Sends a change of membership, then closes the window and updates the legion. Nothing changes when the server
    /// refuses.</summary>
    private Task? Change(Func<UniqueId, UniqueId, Task<bool>> ask)
    {
        if (_userProfile == null || App.UserProfile?.PlayerClan?.Clan is not { } own)
            return null;
        return ask(own.publicId, _userProfile.PublicId).Then(_ =>
        {
            App.UpdatePlayerClan();
            if (this.Exists())
                StartRoutine(GoBack());
        });
    }

    /// <summary>Waits for the confirmation to close: only one window can close at a time.</summary>
    private IEnumerator GoBack()
    {
        while (App.ScreenManager is { } menus && menus.IsOnTop(this))
        {
            menus.Back();
            yield return null;
        }
    }
}
