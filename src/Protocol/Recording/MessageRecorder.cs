/*
 * Appends messages to a binary file while a recording is running. StartRecording opens the file,
 * RecordMessage adds one record per call and StopRecording closes it. Without an open file,
 * RecordMessage returns at once, so callers needn't check IsRecording. One shared instance does
 * the work, and its state is read and changed under recordLock.
 */
using Core.Logging;

namespace Veyra.Protocol;

/// <summary>Records messages in a file for developers. The testers' console starts and stops it.</summary>
public sealed class MessageRecorder
{
    /// <summary>
    /// Guards only the creation of the instance; recordLock guards what the instance holds.
    /// </summary>
    static readonly Lock gate = new();
    static MessageRecorder? instance;

    /// <summary>
    /// Keeps the parts of a record together when several threads record, and keeps StopRecording
    /// from closing the file in the middle of one.
    /// </summary>
    readonly Lock recordLock = new();
    bool isRecording;
    string currentFileName = "";
    BinaryWriter? currentWriter;

    public static MessageRecorder Instance
    {
        get
        {
            lock (gate)
                return instance ??= new MessageRecorder();
        }
    }

    public bool IsRecording
    {
        get
        {
            lock (recordLock)
                return isRecording;
        }
    }

    public string CurrentFileName
    {
        get
        {
            lock (recordLock)
                return currentFileName;
        }
    }

    /// <summary>Starts a recording. A second one within the same second replaces the first.</summary>
    public void StartRecording()
    {
        lock (recordLock)
        {
            if (isRecording)
            {
                MLog.Warning?.Log(LogModule.Net + "[消息录制] 当前已在录制状态");
                return;
            }
            // The name stays readable through CurrentFileName after the recording has stopped.
            currentFileName = $"message_record_{DateTime.Now:yyyy_MM_dd_HH_mm_ss}.msg";
            try
            {
                var folder = Directory.CreateDirectory(Path.Combine(DataFolder.Path, "MessageRecords"));
                var path = Path.Combine(folder.FullName, currentFileName);
                currentWriter = new BinaryWriter(File.Create(path));
                // Set only once the file is open, so after a failure the recorder still counts as
                // stopped and can be started again.
                isRecording = true;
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
        lock (recordLock)
        {
            if (!isRecording)
            {
                MLog.Warning?.Log(LogModule.Net + "[消息录制] 当前没有在录制消息");
                return;
            }
            // Set before the file is closed, so the recording ends even if closing fails.
            isRecording = false;
            try
            {
                currentWriter?.Dispose();
                MLog.Info?.Log(LogModule.Net + "[消息录制] 停止录制，文件已保存: " + currentFileName);
            }
            catch (IOException exception)
            {
                MLog.Error?.Log(LogModule.Net + "[消息录制] 停止录制时发生错误: " + exception.Message);
            }
            // This is what makes RecordMessage ignore later messages.
            currentWriter = null;
        }
    }

    /// <summary>Writes a message: time (milliseconds since 1970, UTC), type, command, module, length and body, all little-endian.</summary>
    public void RecordMessage(byte module, ushort cmd, PbObj? cookie, ulong callbackID, byte messageType)
    {
        lock (recordLock)
        {
            if (currentWriter == null)
                return;
            try
            {
                // Marshalled only while recording, so there is no cost otherwise. A null message
                // gives a record with length 0.
                var body = cookie?.Marshal() ?? [];
                // The types and order of these writes are the file format, so readers depend on
                // them. The part before the body takes 8 + 1 + 2 + 1 + 4 = 16 bytes; a body of 10
                // bytes makes a record of 26.
                currentWriter.Write(DateTimeOffset.UtcNow.ToUnixTimeMilliseconds());
                currentWriter.Write(messageType);
                currentWriter.Write(cmd);
                currentWriter.Write(module);
                // The byte array is written without a length of its own, so a reader needs this
                // one to find the next record.
                currentWriter.Write(body.Length);
                currentWriter.Write(body);
                // Hands each record to the system at once, so that little is lost if the game ends
                // without StopRecording.
                currentWriter.Flush();
            }
            catch (IOException exception)
            {
                MLog.Error?.Log(LogModule.Net + "[消息录制] 写入消息记录时发生错误: " + exception.Message);
            }
        }
    }
}
