/*
 * Names three states of sprint input; Start is 0, the default.
 */
namespace Veyra.Framework.Manager;

public enum SprintState { Start, Peformed, Canceled }
