using System.Globalization;
using System.Runtime.CompilerServices;

/// <summary>
/// Makes every program write and read numbers and dates in the same way on every machine. Formats that depend on the player's language are
/// in its texts.
/// </summary>
file static class Numbers
{
    [ModuleInitializer]
    internal static void Settle() => CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
}
