/*
 * A bindable short, -32768 to 32767, that works as BindField<short>.
 */
namespace Veyra.Framework.Lib;

public class MInt16 : BindField<short>;
