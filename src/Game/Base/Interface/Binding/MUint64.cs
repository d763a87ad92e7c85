/*
 * Closes BindField over ulong; the pool keys it by this class.
 */
namespace Veyra.Base.Interface;

public class MUint64 : BindField<ulong>;
