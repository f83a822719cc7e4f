using Duskroll.Data;

namespace Duskroll.Garage;

/// <summary>What players read about a tank's kind: "Scout: fast, light" in two parts.</summary>
public static class TankTexts
{
    extension(TankData tank)
    {
        public string Kind => tank.TypeDescription.Split(':')[0];

        public string KindStory => tank.TypeDescription.Split(':') is [_, var story, ..] && story.Trim() is { Length: > 0 } words
            ? char.ToUpper(words[0]) + words[1..]
            : "";
    }
}
