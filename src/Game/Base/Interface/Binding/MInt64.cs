/*
 * Closes BindField over long; setting an equal value notifies nobody.
 */
namespace Veyra.Base.Interface;

public class MInt64 : BindField<long>;
