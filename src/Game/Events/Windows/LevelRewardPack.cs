/*
 * A career window with the title for levels and no widgets on its page; refreshing is left to the
 * base class.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Events.Windows;

public sealed partial class LevelRewardPack : CareerWindow
{
    protected override string Title => Texts.Levels;
    protected override IEnumerable<Widget> MakePage() => [];
    protected override void Refresh(LocalProfile profile) => base.Refresh(profile);
}
