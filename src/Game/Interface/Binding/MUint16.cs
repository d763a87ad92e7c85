/*
 * A bindable ushort, 0 to 65535, that works as BindField<ushort>.
 */
namespace Veyra.Framework.Lib;

public class MUint16 : BindField<ushort>;
