/*
 * A bindable uint, never negative, that works as BindField<uint>.
 */
namespace Veyra.Framework.Lib;

public class MUint32 : BindField<uint>;
