/*
 * Closes BindField over uint; converts implicitly to its current value.
 */
namespace Veyra.Base.Interface;

public class MUint32 : BindField<uint>;
