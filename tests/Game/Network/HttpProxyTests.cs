/*
 * Checks how HttpProxy turns HTTP results into data, errors or exceptions, using an HttpListener
 * on a free local port. Answer serves a single request and returns a summary of it, so a test
 * starts it first, makes the call, and then awaits the summary.
 */
using System.Net;
using ServerTests;
using Veyra.Protocol;

namespace GameTests.Network;

public sealed class HttpProxyTests : IDisposable
{
    readonly HttpListener service = new();
    readonly string address;

    public HttpProxyTests()
    {
        address = $"http://127.0.0.1:{Ports.Next()}/";
        service.Prefixes.Add(address);
        service.Start();
    }

    public void Dispose() => service.Close();

    async Task<string> Answer(int status)
    {
        var context = await service.GetContextAsync();
        var request = context.Request;
        var body = await new StreamReader(request.InputStream).ReadToEndAsync();
        context.Response.StatusCode = status;
        if (status == 200)
            context.Response.OutputStream.Write("{}"u8);
        context.Response.Close();
        return $"{request.HttpMethod} {request.ContentType} "
            + $"{request.Headers["m-platform"]} {request.Headers["m-device-id"]?.Length} {body}";
    }

    [Fact]
    public async Task Only_status_200_is_a_success()
    {
        var asked = Answer(200);
        Assert.Equal("{}", (await HttpProxy.PostAsync(address, "[1]")).Data);
        // The 32 is the length of the device id, not the id itself.
        Assert.Equal("POST application/json android 32 [1]", await asked);

        // 204 counts as success in HTTP, but here it must give an error.
        asked = Answer(204);
        Assert.Equal("HttpStatus not OK", (await HttpProxy.UploadJsonFile(address, "[2]")).Error.msg);
        // UploadJsonFile sends neither header, and the two empty values leave three spaces in a
        // row.
        Assert.Equal("POST application/json   [2]", await asked);

        _ = Answer(404);
        await Assert.ThrowsAsync<HttpRequestException>(() => HttpProxy.DownloadJsonFile(address));

        // An unreachable service gives an error result, whereas the 404 above throws.
        service.Close();
        Assert.Equal("response error", (await HttpProxy.DownloadJsonFile(address)).Error.msg);
    }
}
