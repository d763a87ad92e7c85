/*
 * Tells apart what uses up stamina; Sprint is the default.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public enum StaminaConsumeType { Sprint, Swim, Other }
