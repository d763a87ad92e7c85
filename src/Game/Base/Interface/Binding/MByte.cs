/*
 * Closes BindField over byte; the pool treats it as a separate class.
 */
namespace Veyra.Base.Interface;

public class MByte : BindField<byte>;
