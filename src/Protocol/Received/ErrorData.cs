/*
 * Reads the error of a failed request from received data. Clear has to come before Unmarshal,
 * because a field that is missing in the data keeps its old value.
 */
using Core.Logging;

namespace Veyra.Protocol;

/// <summary>
/// The reason for which a request has failed. Unlike in other messages, the keys are plain field numbers. The client only receives it.
/// </summary>
public sealed unsafe class ErrorData : PbObj
{
    const int TypeKey = 1, CodeKey = 2, TextKey = 3;

    public string? msg;

    public int eType;

    public int code;

    /// <summary>
    /// Not read from the data. Clear sets Success, and PbObjPool sets another value in the errors
    /// that it creates itself.
    /// </summary>
    public ReplyCode replyCode;

    public List<string>? param;

    public void Clear()
    {
        msg = "";
        eType = code = 0;
        replyCode = ReplyCode.Success;
        param = [];
    }

    public int Unmarshal(byte[] dAtA, int iNdEx, int l) => 0;

    public int Unmarshal(nint data, int len) => data == 0 || len < 1 ? PbFunc.Overlong : Unmarshal((byte*)data, len);

    public int Unmarshal(byte* ptr, int len)
    {
        var reader = new PbReader(ptr, 0, len, isArray: false);
        while (reader.Next(out var key))
            switch (key)
            {
                case TypeKey:
                    reader.Read(ref eType);
                    break;
                case CodeKey:
                    reader.Read(ref code);
                    break;
                case TextKey:
                    reader.Read(ref msg);
                    break;
                default:
                    var field = reader.Unknown(key);
                    // An unknown field is logged and doesn't make the message fail; for invalid
                    // data, the returned code is enough. The logged length leaves out the key.
                    if (reader.Code == 0)
                        MLog.Error?.Log(LogModule.Net + "ErrorData.Unmarshal() unknown field number: " + key + " "
                            + (field.Length - PbFunc.encodeVarintSize(key)));
                    break;
            }
        return reader.Code;
    }

    /// <summary>
    /// Nothing is written, so the size is 0 and MarshalTo returns its offset unchanged.
    /// </summary>
    public int Size() => 0;

    public int MarshalTo(byte[] dAtA, int i) => i;

    public byte[] Marshal() => [];

    public byte[] GetBuffer() => [];
}
