/*
 * Copies unmanaged memory into a new managed array; the address must have length readable bytes.
 */
using System.Runtime.InteropServices;

namespace Veyra.NetModule;

public static class NetHelper
{
    public static byte[] ptrToBytes(int length, nint address)
    {
        var bytes = new byte[length];
        Marshal.Copy(address, bytes, 0, length);
        return bytes;
    }
}
