using Duskroll.Data;

namespace Duskroll.Garage;

/// <summary>Splits a tank's type description, such as "Scout: fast, light", into class and explanation.</summary>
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
