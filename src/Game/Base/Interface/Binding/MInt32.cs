/*
 * Closes BindField over int, with a pool collection of its own.
 */
namespace Veyra.Base.Interface;

public class MInt32 : BindField<int>;
