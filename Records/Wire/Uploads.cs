/*
 * Carries the messages of an upload: a key with its URL, the data, and the notice of completion.
 */
namespace Tarnwick.Records.Wire;

public sealed class GenerateUploadURLResponse : BaseResponse
{
    public int key;
    public string url = "";
}

public sealed class UploadDataRequest : BaseRequest
{
    public object? battle;
}

public sealed class NotifyUploadDoneRequest : BaseRequest
{
    public int key;
    public string logType = "";
}
