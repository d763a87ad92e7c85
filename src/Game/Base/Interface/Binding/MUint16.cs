/*
 * Closes BindField over ushort, pooled apart from BindField<ushort> itself.
 */
namespace Veyra.Base.Interface;

public class MUint16 : BindField<ushort>;
