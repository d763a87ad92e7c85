using Engine;
using Veyra.MLogRuntime;

namespace Veyra.NetModule;

/// Writes messages to a file, for developers who want to look at them later. The console starts and stops it.
public sealed class MessageRecorder
{
    static readonly Lock _lock = new();
    static MessageRecorder? _instance;

    readonly Lock _recordLock = new();
    bool _isRecording;
    string _currentFileName = "";
    BinaryWriter? _currentWriter;

    public static MessageRecorder Instance
    {
        get
        {
            lock (_lock)
                return _instance ??= new MessageRecorder();
        }
    }

    public bool IsRecording
    {
        get
        {
            lock (_recordLock)
                return _isRecording;
        }
    }

    public string CurrentFileName
    {
        get
        {
            lock (_recordLock)
                return _currentFileName;
        }
    }

    /// A second recording within the same second replaces the first.
    public void StartRecording()
    {
        lock (_recordLock)
        {
            if (_isRecording)
            {
                MLog.Warning?.Log(LogModule.Net + "[消息录制] 当前已在录制状态");
                return;
            }
            _currentFileName = $"message_record_{DateTime.Now:yyyy_MM_dd_HH_mm_ss}.msg";
            try
            {
                var folder = Directory.CreateDirectory(Path.Combine(DataFolder.Path, "MessageRecords"));
                var path = Path.Combine(folder.FullName, _currentFileName);
                _currentWriter = new BinaryWriter(File.Create(path));
                _isRecording = true;
                MLog.Info?.Log(LogModule.Net + "[消息录制] 开始录制网络消息到文件: " + path);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                MLog.Error?.Log(LogModule.Net + "[消息录制] 创建录制文件失败: " + exception.Message);
            }
        }
    }

    public void StopRecording()
    {
        lock (_recordLock)
        {
            if (!_isRecording)
            {
                MLog.Warning?.Log(LogModule.Net + "[消息录制] 当前没有在录制消息");
                return;
            }
            _isRecording = false;
            try
            {
                _currentWriter?.Dispose();
                MLog.Info?.Log(LogModule.Net + "[消息录制] 停止录制，文件已保存: " + _currentFileName);
            }
            catch (IOException exception)
            {
                MLog.Error?.Log(LogModule.Net + "[消息录制] 停止录制时发生错误: " + exception.Message);
            }
            _currentWriter = null;
        }
    }

    /// Time (ms since 1970, UTC), type, command, module, length, body: all little-endian.
    public void RecordMessage(byte module, ushort cmd, PbObj? cookie, ulong callbackID, byte messageType)
    {
        lock (_recordLock)
        {
            if (_currentWriter == null)
                return;
            try
            {
                var body = cookie?.Marshal() ?? [];
                _currentWriter.Write(DateTimeOffset.UtcNow.ToUnixTimeMilliseconds());
                _currentWriter.Write(messageType);
                _currentWriter.Write(cmd);
                _currentWriter.Write(module);
                _currentWriter.Write(body.Length);
                _currentWriter.Write(body);
                _currentWriter.Flush();
            }
            catch (IOException exception)
            {
                MLog.Error?.Log(LogModule.Net + "[消息录制] 写入消息记录时发生错误: " + exception.Message);
            }
        }
    }
}
