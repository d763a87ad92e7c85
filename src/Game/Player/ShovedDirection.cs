/*
 * Tells two directions of a shove apart; Front is the default.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public enum ShovedDirection { Front, Back }
