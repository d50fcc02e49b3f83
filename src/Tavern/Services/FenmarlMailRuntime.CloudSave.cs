namespace Vornhald.Services;

/// <summary>Hears how the upload of a save goes. Codes are those of <see cref="CloudCode"/> or the server's own.</summary>
public interface ICloudSave
{
    void OnUploadStart();
    void OnUploadSuccess();
    void OnUploadFailed(long code);
}

/// <summary>Hears how the download of a save goes.</summary>
public interface ICloudLoad
{
    void OnDownloadStart();
    void OnDownloadSuccess(byte[] downLoadedData);
    void OnDownloadFailed(long code);
}

/// <summary>Why a save didn't get through, where it isn't the server that says so.</summary>
public static class CloudCode
{
    /// <summary>The server holds no save of this player.</summary>
    public const long NoSave = 3;
    public const long NoReply = 6, UploadFailed = 7, DownloadFailed = 8, NoFile = 9, WrongSign = 10;
}

// Copies of saves: the service only tells where a copy may be written or read, and the file itself goes there.
public sealed partial class FenmarlMailRuntime
{
    /// <summary>How requests about waiting times name the game.</summary>
    const string IntervalGame = "fenmarl";

    CloudSaveLoadRequest CloudRequest(string clientId, string gameId, string deviceId) => new(clientId, gameId, deviceId, gameVersion, null);

    /// <summary>True once the file has arrived.</summary>
    public async Task<bool> CloudSaveUploadWithSign(string clientID, string gameID, string fileName, ICloudSave? saveCb, string deviceId)
    {
        if (!File.Exists(fileName))
        {
            saveCb?.OnUploadFailed(CloudCode.NoFile);
            return false;
        }
        (string? address, long code) = await StorageAddress("/saveWithSign", CloudRequest(clientID, gameID, deviceId));
        if (address != null)
            return await OssPutObject(address, fileName, saveCb);
        saveCb?.OnUploadFailed(code);
        return false;
    }

    /// <summary>True once the file has been handed over.</summary>
    public Task<bool> CloudSaveDownloadWithSign(string clientID, string gameID, ICloudLoad? loadCb, string deviceId) =>
        Download("/loadWithSign", CloudRequest(clientID, gameID, deviceId), loadCb);

    async Task<bool> Download(string path, CloudSaveLoadRequest request, ICloudLoad? loadCb)
    {
        (string? address, long code) = await StorageAddress(path, request);
        if (address != null)
            return await OssGetObject(address, loadCb);
        loadCb?.OnDownloadFailed(code);
        return false;
    }

    /// <summary>Where the file may go or come from; else why not.</summary>
    async Task<(string? Address, long Code)> StorageAddress(string path, CloudSaveLoadRequest request)
    {
        request = request with { Sign = signs.CloudRequest(request) };
        if (await Post(path, ServiceJson.Write(request)) is not { Text: not "" } answer
            || ServiceJson.Read<CloudSaveLoadResponse>(answer.Text) is not { } reply)
            return (null, CloudCode.NoReply);
        if (reply.Sign != signs.CloudReply(request, reply))
        {
            Log.Warning($"The reply to {path} has a wrong sign and is ignored.");
            return (null, CloudCode.WrongSign);
        }
        return reply.ErrorCode == 0 ? (reply.SignUrl ?? "", 0) : (null, reply.ErrorCode);
    }

    public async Task<bool> OssPutObject(string uri, string fileName, ICloudSave? cloudSaveCb)
    {
        cloudSaveCb?.OnUploadStart();
        try
        {
            byte[] save = await File.ReadAllBytesAsync(fileName);
            if (save.Length == 0)
                throw new IOException("the file is empty");
            using var request = new HttpRequestMessage(HttpMethod.Put, uri) { Content = new ByteArrayContent(save) };
            request.Content.Headers.ContentType = null;
            request.Headers.Add("x-ms-blob-type", "BlockBlob");
            using HttpResponseMessage response = await http.SendAsync(request);
            response.EnsureSuccessStatusCode();
        }
        catch (Exception error) when (error.MeansNoAnswer())
        {
            Log.Warning($"The copy of the save can't be sent: {error.Message}");
            cloudSaveCb?.OnUploadFailed(CloudCode.UploadFailed);
            return false;
        }
        cloudSaveCb?.OnUploadSuccess();
        return true;
    }

    public async Task<bool> OssGetObject(string uri, ICloudLoad? loadCb)
    {
        byte[] save;
        try
        {
            save = await http.GetByteArrayAsync(uri);
        }
        catch (Exception error) when (error.MeansNoAnswer())
        {
            Log.Warning($"The copy of the save can't be fetched: {error.Message}");
            loadCb?.OnDownloadFailed(CloudCode.DownloadFailed);
            return false;
        }
        loadCb?.OnDownloadSuccess(save);
        return true;
    }

    /// <summary>How long the player still has to wait before he may fetch a copy. The answer has no sign.</summary>
    public async Task<CloudLoadIntervalResponse> GetLoadInterval(string clientID, string deviceId) =>
        await AskAboutInterval<CloudLoadIntervalResponse>("/getloadinterval", clientID, deviceId) switch
        {
            null => new(CloudCode.NoReply, 0),
            { ErrorCode: not 0 } refused => refused with { Duration = 0 },
            var reply => reply,
        };

    /// <summary>Tells the server that the player has just fetched a copy. 0 means that it is noted.</summary>
    public async Task<long> ResetLoadInterval(string clientID, string deviceId) =>
        (await AskAboutInterval<ServerCommonMailResponse>("/resetloadinterval", clientID, deviceId))?.Code ?? CloudCode.NoReply;

    /// <summary>Lets the player fetch the next copy at once, for testers.</summary>
    public async Task<long> ClearLoadInterval(string clientID, string deviceId) =>
        (await AskAboutInterval<ServerCommonMailResponse>("/clearloadinterval", clientID, deviceId))?.Code ?? CloudCode.NoReply;

    async Task<T?> AskAboutInterval<T>(string path, string clientId, string deviceId) where T : class =>
        (await Ask<CloudSaveLoadRequest, T>(path, CloudRequest(clientId, IntervalGame, deviceId)))?.Record;
}
