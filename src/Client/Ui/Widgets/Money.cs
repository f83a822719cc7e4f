using Duskroll.Engine.Models;

namespace Duskroll.Ui.Widgets;

/// <summary>Coin models of both currencies.</summary>
public static class Money
{
    private static readonly Color _gold = new(0xF2B92E);

    /// <summary>Bluish, since the warm light would make real silver look like sand.</summary>
    private static readonly Color _silver = new(0x93AABD);

    extension(ModelKit kit)
    {
        public SceneObject MakeGold(Vector2 spread, float height, int seed = 0) => kit.MakeCoins(_gold, spread, height, seed);

        public SceneObject MakeSilver(Vector2 spread, float height, int seed = 0) => kit.MakeCoins(_silver, spread, height, seed);

        public void FillWithGold(SceneObject crate) => kit.FillCrate(crate, _gold);

        public void FillWithSilver(SceneObject crate) => kit.FillCrate(crate, _silver);
    }
}
