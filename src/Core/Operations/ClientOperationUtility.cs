/*
 * Keeps a bounded queue of operations and turns it into bytes, a file and back. Every new entry
 * goes through Add, which drops the oldest ones above the limit. SaveToFile serialises the queue,
 * sets an unreadable earlier file aside, writes the new one and only then clears the queue.
 * UploadFile doesn't touch the queue: it sends an existing file, so save first, and set
 * UploadAddress before calling it. Read does the parsing both for loading and for checking the
 * file on disk.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Net.Http.Headers;

namespace Core;

/// <summary>Records the player's last operations, to be sent with feedback. Main thread only.</summary>
public static class ClientOperationUtility
{
    /// <summary>
    /// Only the initial limit; SetMaxOperationCount can go above it.
    /// </summary>
    const int MaxOperationCount = 9999;
    /// <summary>
    /// Size of the count at the start of the current format; the operations begin right after it.
    /// </summary>
    const int CountSize = sizeof(long);

    static readonly Queue<ClientOperation> clientOperationList = new();

    public static string FileName { get; set; } = "ClientOperation.log";

    /// <summary>Address of the store for client logs; ends with a slash.</summary>
    public static Func<Uri>? UploadAddress { get; set; }

    public static HttpClient Http { get; set; } = new();

    /// <summary>Returns the authorisation for a store at this address, or null if it needs none.</summary>
    public static Func<Uri, AuthenticationHeaderValue?>? Proof { get; set; }

    public static int MaxOperationCountLimit { get; private set; } = MaxOperationCount;

    public static int CurrentOperationCount => clientOperationList.Count;

    /// <summary>
    /// Built anew on each call, so a change of DataFolder.Path or FileName takes effect at once.
    /// </summary>
    public static string FilePath => Path.Combine(DirectoryPath, FileName);

    static string DirectoryPath => Path.Combine(DataFolder.Path, "ClientOperation");

    /// <summary>
    /// Returns false and keeps the old limit if the new one is below 1. Lowering it drops entries
    /// at once: with five operations and a limit of 3, the two oldest go.
    /// </summary>
    public static bool SetMaxOperationCount(int maxCount)
    {
        if (maxCount < 1)
        {
            Log.Error($"最大操作记录数量必须大于0，当前设置值: {maxCount}");
            return false;
        }
        MaxOperationCountLimit = maxCount;
        DropOldest();
        return true;
    }

    public static void AddOperation(ClientOperationEnum operation) => Add(new ClientOperation(operation));

    public static void AddOperation(ClientOperationEnum operation, int parameter) => Add(new ClientOperation(operation, parameter));

    /// <summary>Returns all operations, the oldest first.</summary>
    public static List<ClientOperation> GetOperationList() => [.. clientOperationList];

    public static void ClearOperationList() => clientOperationList.Clear();

    public static string GetDataSizeInfo()
    {
        if (CurrentOperationCount == 0)
            return "操作列表为空";
        var withParameter = clientOperationList.Count(operation => operation.HasParameter);
        // Follows the layout of ConvertToBinary: three operations, one of them with a parameter,
        // take 8 + 3 * 2 + 4 = 18 bytes.
        var size = CountSize + 2L * CurrentOperationCount + sizeof(int) * withParameter;
        return string.Create(CultureInfo.InvariantCulture, $"""
            总操作数: {CurrentOperationCount}
            无参数操作: {CurrentOperationCount - withParameter}
            有参数操作: {withParameter}
            预估字节数: {size:N0}
            是否超过int.MaxValue: {size > int.MaxValue}
            是否超过long.MaxValue: False
            """);
    }

    /// <summary>
    /// Serialises the operations: an eight-byte count, then for each operation a flag, its kind, and its parameter if the flag is 1.
    /// </summary>
    public static byte[] ConvertToBinary()
    {
        // An empty list gives no bytes at all, not a count of zero; SaveToFile relies on this to
        // recognise that there is nothing to save.
        if (CurrentOperationCount == 0)
            return [];
        var bytes = new MemoryStream();
        var writer = new BinaryWriter(bytes);
        writer.Write((long)CurrentOperationCount);
        foreach (var operation in clientOperationList)
        {
            // ChangeScene with parameter 7 becomes 01 02 07 00 00 00, and OpenUIPanel without one
            // becomes 00 00. The kind must fit in one byte.
            writer.Write(operation.HasParameter);
            writer.Write((byte)operation.operation);
            if (operation.parameter is { } parameter)
                writer.Write(parameter);
        }
        return bytes.ToArray();
    }

    /// <summary>
    /// Replaces the operations by serialised ones. Returns false if the data is incomplete; the complete operations are kept.
    /// </summary>
    public static bool ConvertFromBinary(byte[]? binaryData)
    {
        var isWhole = Read(binaryData, out var operations);
        // A null list means that no valid count was found, so the present operations stay.
        // Otherwise they are replaced, even if the data breaks off later.
        if (operations == null)
            return false;
        clientOperationList.Clear();
        // Adding one by one applies the limit, so of too many operations the newest remain.
        operations.ForEach(Add);
        return isWhole;
    }

    /// <summary>Returns the kinds of all operations, the oldest first.</summary>
    public static List<ClientOperationEnum> GetOperationEnumList() => [.. clientOperationList.Select(operation => operation.operation)];

    /// <summary>Writes the operations to the file and clears the list. If the file can't be written, the list stays.</summary>
    public static bool SaveToFile()
    {
        var binary = ConvertToBinary();
        if (binary.Length == 0)
            return false;
        try
        {
            Directory.CreateDirectory(DirectoryPath);
            var file = FilePath;
            // A file that can't be read completely is renamed before the write below would replace
            // it; a readable one is overwritten.
            if (File.Exists(file) && !Read(File.ReadAllBytes(file), out _))
                DamagedFile.KeepAside(file);
            File.WriteAllBytes(file, binary);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"保存操作列表到文件时发生错误: {exception.Message}");
            return false;
        }
        // Must come after the write, so that a failed save can be repeated with the same
        // operations.
        ClearOperationList();
        return true;
    }

    /// <summary>
    /// Throws if no address is set. HTTP failures, including error status codes, are only logged,
    /// so normal completion doesn't prove that the file arrived. Other exceptions, such as one from
    /// reading the file, reach the caller.
    /// </summary>
    public static async Task UploadFile(string localFilePath, int platformType, long time, string version, string userId)
    {
        var store = UploadAddress?.Invoke()
            ?? throw new InvalidOperationException($"Can't upload {localFilePath}: set UploadAddress first.");
        // The time is in Unix seconds and the day is in UTC: 0 gives 19700101.
        var day = DateTimeOffset.FromUnixTimeSeconds(time).ToString("yyyyMMdd", CultureInfo.InvariantCulture);
        // Escaping keeps a slash in the id or version from adding a folder: platform 2, time 0,
        // user a/b and version 1.0 give 2/19700101/a%2Fb/1.0_0.log.
        var name = $"{platformType}/{day}/{Uri.EscapeDataString(userId)}/{Uri.EscapeDataString(version)}_{time}.log";
        try
        {
            // Resolving a relative name replaces whatever follows the last slash of the base
            // address, which is why the address must end with one.
            using var request = new HttpRequestMessage(HttpMethod.Put, new Uri(store, name))
                { Content = new ByteArrayContent(await File.ReadAllBytesAsync(localFilePath)) };
            request.Content.Headers.ContentType = new("application/octet-stream");
            request.Headers.Authorization = Proof?.Invoke(store);
            using var response = await Http.SendAsync(request);
            response.EnsureSuccessStatusCode();
            Log.Info($"文件上传成功: {(int)response.StatusCode}");
        }
        catch (HttpRequestException exception)
        {
            Log.Error($"文件上传失败: {exception.Message}");
        }
    }

    /// <summary>
    /// Reads serialised operations, also in the old format with a four-byte count and no parameters. The list is null if the count is
    /// invalid.
    /// </summary>
    static bool Read(byte[]? binaryData, out List<ClientOperation>? operations)
    {
        operations = null;
        if (binaryData is not { Length: >= 4 })
            return false;
        // Four to seven bytes can't hold the long count; -1 selects the old format.
        var count = binaryData.Length >= CountSize ? BinaryPrimitives.ReadInt64LittleEndian(binaryData) : -1;
        // An operation takes at least two bytes in the current format, so a greater count means
        // the old one. Four old operations make 8 bytes, and any positive count exceeds (8 - 8) /
        // 2 = 0.
        var isOld = count < 0 || count > (binaryData.Length - CountSize) / 2;
        if (isOld)
            count = BinaryPrimitives.ReadInt32LittleEndian(binaryData);
        // Old operations take one byte each after the four-byte count. A count in the current
        // format has already passed its check above.
        if (count < 0 || isOld && count > binaryData.Length - 4)
        {
            Log.Error($"无效的操作数量: {count}");
            return false;
        }
        operations = [];
        var reader = new BinaryReader(new MemoryStream(binaryData) { Position = isOld ? 4 : CountSize });
        try
        {
            for (var i = 0; i < count; i++)
            {
                // The old format has no flag, so no byte may be consumed for it here.
                var hasParameter = !isOld && reader.ReadByte() == 1;
                var kind = (ClientOperationEnum)reader.ReadByte();
                var parameter = hasParameter ? reader.ReadInt32() : (int?)null;
                // Checked only after the parameter has been read, so that skipping an unknown kind
                // leaves the reader at the start of the next operation. A skipped kind doesn't
                // make the result false.
                if (Enum.IsDefined(kind))
                    operations.Add(new ClientOperation(kind, parameter));
                else
                    Log.Warning($"发现无效的操作枚举值: {(int)kind}");
            }
            return true;
        }
        catch (EndOfStreamException)
        {
            Log.Error($"数据不完整，在操作 {operations.Count} 处截断");
            return false;
        }
    }

    static void Add(ClientOperation operation)
    {
        clientOperationList.Enqueue(operation);
        DropOldest();
    }

    static void DropOldest()
    {
        // A loop, because a lowered limit can require several removals.
        while (clientOperationList.Count > MaxOperationCountLimit)
            clientOperationList.Dequeue();
    }
}
