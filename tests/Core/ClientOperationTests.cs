using Engine;
using Veyra.Framework.Console;

namespace CoreTests;

public class ClientOperationTests
{
    [Fact]
    public void The_history_survives_a_file_and_a_cut()
    {
        Log.Written += (_, _, _) => { };
        DataFolder.Path = Directory.CreateTempSubdirectory().FullName;
        Assert.False(ClientOperationUtility.SaveToFile());
        ClientOperationUtility.AddOperation(ClientOperationEnum.OpenUIPanel, 7);
        Assert.Equal("0100000000000000010007000000", Convert.ToHexString(ClientOperationUtility.ConvertToBinary()));
        ClientOperationUtility.AddOperation(ClientOperationEnum.ChangeState);
        var list = ClientOperationUtility.GetOperationList();
        var binary = ClientOperationUtility.ConvertToBinary();
        Assert.True(ClientOperationUtility.SaveToFile());
        Assert.Equal(binary, File.ReadAllBytes(Path.Combine(DataFolder.Path, "ClientOperation", "ClientOperation.log")));
        Assert.Equal(0, ClientOperationUtility.CurrentOperationCount);

        Assert.True(ClientOperationUtility.ConvertFromBinary(binary));
        Assert.Equal(list, ClientOperationUtility.GetOperationList());
        Assert.False(ClientOperationUtility.ConvertFromBinary(binary[..^1]));
        Assert.Single(ClientOperationUtility.GetOperationList());
        Assert.True(ClientOperationUtility.ConvertFromBinary([1, 0, 0, 0, 2]));
        Assert.Equal([new ClientOperation(ClientOperationEnum.ChangeScene)], ClientOperationUtility.GetOperationList());
        Assert.False(ClientOperationUtility.ConvertFromBinary([255, 255, 255, 127, 2]));
    }
}
