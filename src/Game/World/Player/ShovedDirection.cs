/*
 * Tells apart two cases of a shove, front and back.
 */
namespace Veyra.World.Player;

public enum ShovedDirection { Front, Back }
