/*
 * A bindable ulong that adds nothing to BindField<ulong>.
 */
namespace Veyra.Framework.Lib;

public class MUint64 : BindField<ulong>;
