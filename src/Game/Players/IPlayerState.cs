namespace Duskroll.Players;

/// <summary>Marks singletons of the <see cref="Host"/> that hold state of the signed-in player. They are removed when another player signs
/// in.</summary>
public interface IPlayerState;
