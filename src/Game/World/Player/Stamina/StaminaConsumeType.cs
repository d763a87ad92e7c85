/*
 * Labels the cause of a stamina cost without changing the amount.
 */
namespace Veyra.World.Player;

public enum StaminaConsumeType { Sprint, Swim, Other }
