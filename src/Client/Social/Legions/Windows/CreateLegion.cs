using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Founds a legion or edits the player's own, with a preview on a banner.</summary>
public sealed partial class CreateLegion : Window
{
    private static readonly Parade.View _view = new(new(0.3f, 1.4f, -13), new(2.1f, 0.9f, 0), 40);
    private static readonly (Vector2 Place, float Yaw)[] _wedge =
    [
        (new(-5.4f, 6), 158), (new(5.2f, 6.4f), 158), (new(-10.6f, 12), 160), (new(10.4f, 13), 156),
    ];

    /// <summary>Id of the edited legion. Null for a new one, even when the player joins a legion meanwhile.</summary>
    private UniqueId? _changed;

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject("Founding").Add(new UIScreen { Windows = { this } });

    private static PlayerClanData.PlayerClan? Own => App.UserProfile?.PlayerClan?.Clan;

    public static void Open(string name = "")
    {
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<CreateLegion>();
        menus.ShowScreen(window.Screen);
        if (Own == null)
            window._legionName.Text = name;
    }

    /// <summary>Resets the form to the current legion, or to an empty one.</summary>
    public override void Show()
    {
        var clan = Own;
        _changed = clan?.publicId;
        base.Show();
        ShowMode(isEditing: clan != null);
        (_legionName.Text, _descriptionText.Text, _warning.Text) = (clan?.name ?? "", clan?.description ?? "", "");
        _descriptionCount.Text = $"{_descriptionText.Text.Length} / {ClanData.MaxDescriptionLength}";
        _legionType.Chosen = Math.Max(0, App.Clan.Types.FindIndex(type => type.key == (clan?.clanType ?? 0)));
        _minimumRank.Chosen = Math.Max(0, App.Ranks.IndexOf(clan?.minimumRank ?? default));
        _editClanBadge.SetUp(clan?.background ?? default, clan?.pattern ?? default);
        _banner.Unroll();
        ShowTanks();
    }

    public override void Dismiss()
    {
        base.Dismiss();
        Parade.Current?.End();
    }

    /// <summary>Checks the length of the name here and leaves the other rules to the server.</summary>
    private Task? SaveClan()
    {
        var arguments = new ClanArguments
        {
            name = _legionName.Text,
            description = _descriptionText.Text,
            clanType = App.Clan.Types[_legionType.Chosen].key,
            background = _editClanBadge.Background.UniqueId,
            pattern = _editClanBadge.Pattern.UniqueId,
            minimumRank = App.Ranks[_minimumRank.Chosen].UniqueId,
        };
        if (_changed is { } legion)
        {
            arguments.clanId = legion;
            return App.UpdateClan(arguments).Then(_ => Saved());
        }
        if (PlayerName.IsTooShort(arguments.name))
        {
            _warning.Text = Texts.AtLeastThree;
            return null;
        }
        return App.CreateClan(arguments).Then(_ => Saved());
    }

    /// <summary>Goes on when the legion was founded, but the response was lost.</summary>
    private void GoOnWhenFounded(LocalProfile profile)
    {
        if (_changed == null && !_save.IsWaiting && Own?.ownerPublicID == profile.PublicId)
            Saved();
    }

    /// <summary>Opens the legion's page, and updates its badge in the war.</summary>
    private void Saved()
    {
        App.UpdatePlayerClan();
        Host.Scenes.Find<ClanWarController>()?.UpdateClanWar();
        if (!ActiveInScene || Dismissing)
            return;
        BackIfOnTop();
        LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Legion);
    }

    /// <summary>The player's tank leads the column.</summary>
    private void ShowTanks()
    {
        if (App.UserProfile is not { EquippedTank: { } tank } profile)
            return;
        var others = (Own is { } clan
            ? LegionMember.Of(clan).Where(static member => !member.IsPlayer).Select(static member => member.Rank)
            : []).Concat(Enumerable.Repeat(profile.Rank, _wedge.Length));
        var tanks = new LegionTanks(_editClanBadge.Background.UniqueId, _editClanBadge.Pattern.UniqueId);
        Parade.Current?.Show(_view,
        [
            new(tank.Data, new(0.5f, 0), 158, (TankPatternData?)profile.EquippedPattern?.Data, (TankDecalData?)profile.EquippedDecal?.Data),
            .. others.Take(_wedge.Length).Zip(_wedge, (rank, at) => tanks.Place(rank, default, at)),
        ]);
    }
}
