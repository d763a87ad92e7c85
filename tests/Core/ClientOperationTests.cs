/*
 * Checks that the recorded history of operations can be turned into bytes, saved and read back,
 * and that a log file is sent to a store over HTTP. The first test is one long sequence on the
 * static ClientOperationUtility, so each assertion builds on the state the earlier calls left
 * behind. The second test plays the server itself: it accepts the connection on a local socket,
 * reads the raw request and answers it by hand.
 */
using System.Net.Sockets;
using System.Net;
using System.Text;

namespace CoreTests;

public class ClientOperationTests
{
    [Fact]
    public void The_history_of_operations_survives_saving_and_truncation()
    {
        Log.Written += (_, _, _) => { };
        DataFolder.Path = Directory.CreateTempSubdirectory().FullName;
        // With nothing recorded there is nothing to save, which the method reports as false.
        Assert.False(ClientOperationUtility.SaveToFile());
        ClientOperationUtility.AddOperation(ClientOperationEnum.OpenUIPanel, 7);
        // The exact bytes are pinned, because a changed layout would make files that are already
        // saved unreadable. The parameter 7 stands at the end, lowest byte first.
        Assert.Equal("0100000000000000010007000000", Convert.ToHexString(ClientOperationUtility.ConvertToBinary()));
        ClientOperationUtility.AddOperation(ClientOperationEnum.ChangeState);
        Assert.Contains("有参数操作: 1\n预估字节数: 16\n", ClientOperationUtility.GetDataSizeInfo());
        // Both copies must be taken before SaveToFile, which empties the history in memory once it
        // has written it.
        var list = ClientOperationUtility.GetOperationList();
        var binary = ClientOperationUtility.ConvertToBinary();
        Assert.True(ClientOperationUtility.SaveToFile());
        Assert.Equal(binary, File.ReadAllBytes(Path.Combine(DataFolder.Path, "ClientOperation", "ClientOperation.log")));
        Assert.Equal(0, ClientOperationUtility.CurrentOperationCount);

        Assert.True(ClientOperationUtility.ConvertFromBinary(binary));
        Assert.Equal(list, ClientOperationUtility.GetOperationList());
        // A false result doesn't mean that the list is unchanged: one of the two operations is
        // there after the cut input.
        Assert.False(ClientOperationUtility.ConvertFromBinary(binary[..^1]));
        Assert.Single(ClientOperationUtility.GetOperationList());
        Assert.True(ClientOperationUtility.ConvertFromBinary([1, 0, 0, 0, 2]));
        Assert.Equal([new ClientOperation(ClientOperationEnum.ChangeScene)], ClientOperationUtility.GetOperationList());
        // These four bytes, lowest first, are 2147483647, far more operations than the single byte
        // after them can hold.
        Assert.False(ClientOperationUtility.ConvertFromBinary([255, 255, 255, 127, 2]));

        var file = Path.Combine(DataFolder.Path, "ClientOperation", "ClientOperation.log");
        // Saving on top of a file that can't be read in full must still succeed, and keeps the old
        // bytes beside it.
        File.WriteAllBytes(file, binary[..^1]);
        Assert.True(ClientOperationUtility.SaveToFile());
        Assert.Equal(binary[..^1], File.ReadAllBytes(file + ".damaged"));
    }

    [Fact]
    public async Task A_log_file_is_uploaded_under_its_day_and_player()
    {
        var logged = new List<string>();
        Log.Written += (_, text, _) => logged.Add(text);
        // Port 0 lets the system choose a free port, which LocalEndpoint then contains.
        using var store = new TcpListener(IPAddress.Loopback, 0);
        store.Start();
        ClientOperationUtility.UploadAddress = () => new Uri($"http://{store.LocalEndpoint}/logs/");
        var file = Path.GetTempFileName();
        File.WriteAllText(file, "what was done");

        // The second 86400 is the start of 2 January 1970, hence the folder 19700102. The slash in
        // the player's name must arrive escaped, or it would split the path. The task is awaited
        // only after the answer is sent, since this test is also the server.
        var upload = ClientOperationUtility.UploadFile(file, 3, 86400, "1.2", "../7");
        using var client = await store.AcceptTcpClientAsync(TestContext.Current.CancellationToken);
        var stream = client.GetStream();
        var request = "";
        var buffer = new byte[4096];
        // One read may return only a part of the request, so reading goes on until the body has
        // arrived. A count of 0 means a closed connection and would otherwise repeat without end.
        while (!request.EndsWith("what was done", StringComparison.Ordinal))
        {
            var count = await stream.ReadAsync(buffer, TestContext.Current.CancellationToken);
            Assert.NotEqual(0, count);
            request += Encoding.ASCII.GetString(buffer, 0, count);
        }
        // A refusal must not throw from the awaited upload; it only leaves one line in the log.
        await stream.WriteAsync("HTTP/1.1 403 No\r\nContent-Length: 0\r\n\r\n"u8.ToArray(), TestContext.Current.CancellationToken);
        await upload;

        Assert.StartsWith("PUT /logs/3/19700102/..%2F7/1.2_86400.log ", request);
        Assert.StartsWith("文件上传失败: ", Assert.Single(logged));
    }
}
