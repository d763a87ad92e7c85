/*
 * Lets FsmCompConfig keep the settings of different states in one dictionary.
 */
namespace Veyra.World.Player;

public abstract class FsmStateConfig;
