/*
 * Names three phases of sprint input; Start is the default value.
 */
namespace Veyra.Base.Input;

public enum SprintState { Start, Performed, Canceled }
