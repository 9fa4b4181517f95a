using System.Net;
using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Server;

namespace Tarnwick.Diary;

/// The calls of a player's program, with the records of the contract. A refused call returns null.
sealed class Line(Caller client) : IDisposable
{
    /// The reason for which the last call was refused, or empty.
    public string Refusal { get; private set; } = "";
    public int Calls { get; private set; }
    public long Account => long.Parse(client.Account);

    public void Renew() => client.Renew().Wait();

    /// Pays in the store. Null when it declines.
    public IapTransactionRequestData? Pay(string product)
    {
        var id = Guid.NewGuid().ToString();
        var (status, receipt) = client.Post("/store/buy", new() { ["productId"] = product, ["transactionId"] = id }).Result;
        if (status != HttpStatusCode.OK)
            return null;
        client.Post("/store/confirm", new() { ["transactionId"] = id }).Wait();
        return new()
        {
            productId = product,
            receipt = new() { payload = (string)receipt["Payload"]!, transactionId = id },
        };
    }

    public TResponse? Ask<TRequest, TResponse>(Call<TRequest, TResponse> call, TRequest request)
        where TRequest : BaseRequest, new()
        where TResponse : BaseResponse
    {
        Calls++;
        var (status, answer) = client.Send(new(call.Method.ToString()), call.Path, Json.WriteBytes(request), null).Result;
        Refusal = status == HttpStatusCode.OK ? "" : (string?)answer["error"] ?? status.ToString();
        return status switch
        {
            HttpStatusCode.OK => (TResponse?)Json.Read(typeof(TResponse), answer.Deserialize<JsonElement>()),
            HttpStatusCode.InternalServerError => throw new InvalidOperationException($"{call.Path} failed: {answer}"),
            _ => null,
        };
    }

    public void Dispose() => client.Dispose();
}
