/*
 * Shows a mission as a row with its progress, its gains and one button. Once the mission can be
 * collected, the button calls Collect; before that it calls JumpAction, which leads to where the
 * mission can be done. Setup has to give the row its mission first, and may later give it another.
 */
using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Career.Windows;

/// <summary>A daily or seasonal mission.</summary>
public sealed class MissionListItem : ProgressBarListItem
{
    private const float FillTime = 0.4f;

    private MissionData.Item? _mission;

    public MissionListItem() => Button.Run = Press;

    public required Func<MissionListItem, MissionData.Item, IEnumerator?> Collect { get; init; }

    public required Action<MissionData.Item> JumpAction { get; init; }

    public void Setup(MissionData.Item item, int place)
    {
        // Has to be read before _mission is replaced. It compares Data, so a new item for the same
        // mission isn't another one, while the first Setup is.
        var isAnother = _mission?.Data != item.Data;
        _mission = item;
        var reward = item.Data.Rewards;
        (string Icon, int Amount)[] gains =
        [
            ("silver", reward.SoftCurrency), ("gold", reward.HardCurrency), ("fuel", reward.Energy), ("scores", reward.Score),
            ("global-tech-points", reward.GlobalTechPoints), ("vip", reward.VipPoints),
        ];
        Describe(
            item.Data.Sprite, item.Task, item.CurrentAttribute, item.GoalAttribute,
            [
                .. gains.Where(static gain => gain.Amount > 0).Select(static gain => (Icons.Get(gain.Icon), gain.Amount)),
                .. reward.Tokens.Select(
                    static token =>
                        (App.UserProfileData.TankTokenDatas.Get(token.id)?.Thumbnail ?? Icons.Get("military-token"), token.amount)),
            ]);
        // The value grows by 0.4 with each place: the first row gets 0, the third 0.8.
        Setup(item, FillTime * place, isAnother);
    }

    protected override void UpdateCollect()
    {
        base.UpdateCollect();
        Button.Style = _mission!.CanCollect() ? Look.Claim : Look.Plain;
        Button.Text = _mission.CanCollect() ? Ui.Texts.Collect : Events.Texts.Go;
    }

    private IEnumerator? Press()
    {
        if (_mission is not { } mission)
            return null;
        if (mission.CanCollect())
            return Collect(this, mission);
        JumpAction(mission);
        return null;
    }
}
