using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

public sealed partial class RewardsWindow
{
    private readonly AnnexRewardsController _annexController = new(1.3f);
    private RewardStage _stage = null!;

    protected override void Build() => Children =
    [
        _stage = new RewardStage(_annexController) { Clicked = HideAllDescription },
        new MainButton(Texts.Collect, MainButton.Claim)
        {
            Anchor = Anchor.Bottom, Position = new(0, 60), Size = new(450, 128), Clicked = OnButtonClick,
        },
    ];

    protected override void Fill(Gift gift)
    {
        (_stage.Title, _stage.Description) = ((gift.Title ?? Texts.Rewards).GetLocalized(), gift.Description?.GetLocalized() ?? "");
        _annexController.Clear();
        foreach (var bundle in gift.Bundles)
            _annexController.CreatItem(bundle, isWithDescription: gift.IsWithDescription);
        _stage.ComeOneByOne();
    }
}
