/*
 * Gives state configurations a common base type that has no members.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public abstract class FsmStateConfig;
