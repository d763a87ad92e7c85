/*
 * A bindable byte, 0 to 255, with all behaviour from BindField<byte>.
 */
namespace Veyra.Framework.Lib;

public class MByte : BindField<byte>;
