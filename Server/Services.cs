using System.IO.Compression;
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Server.Accounts;
using Tarnwick.Server.Company;
using Tarnwick.Server.Guilds;

namespace Tarnwick.Server;

/// What all calls share: the store, the clock, the keys, the content and the developers' switches.
public sealed class Services : IDisposable
{
    public Services(ServerOptions options)
    {
        Options = options;
        Directory.CreateDirectory(options.DataFolder);
        Keys = new(options.DataFolder);
        Store = new(Path.Combine(options.DataFolder, "accounts.db"));
        Store.Settled = Settle;
        Clock = new(Store);
        Faults = new();
        Log = new(options.DataFolder);
        World = new(options.ContentFolder);
        // Read here: whoever makes the company must not wait for a store whose user waits for the company.
        var founded = Founded();
        company = new(() => new(founded) { Settled = () => Guilds!.Settled() });
        boards = new(() => new(Store, Clock, World, company));
        (Guilds, Chat) = (new(this), new(this));
    }

    public ServerOptions Options { get; }
    public Keys Keys { get; }
    public Store Store { get; }
    public ServerClock Clock { get; }
    public Faults Faults { get; }
    public RequestLog Log { get; }
    public World World { get; }

    readonly Lazy<ReadersCompany> company;
    readonly Lazy<Boards> boards;

    /// Who else is here. Nobody is, until somebody asks.
    public ReadersCompany Company => company.Value;
    public Boards Boards => boards.Value;
    public GuildRegister Guilds { get; }
    public GuildChat Chat { get; }

    /// Otherwise the first player who comes waits for the content, for everybody else, and for how accounts are read.
    public void ReadAhead() =>
        Task.Run(() =>
        {
            _ = World.Catalogue;
            _ = Company;
            if (Store.Scalar("SELECT max(id) FROM accounts WHERE state IS NOT NULL") is long last)
                LoadAccount(last);
        });

    /// Where the server listens; endpoints in answers begin with it.
    public string Address { get; internal set; } = "";

    /// The day on which this server was opened for the first time.
    DateTime Founded()
    {
        if (Store.GetSetting("founded") is not { } date)
            Store.SetSetting("founded", date = TimeSyncManager.ToServerTimeString(Clock.Now.Ticks)!);
        return TimeSyncManager.ParseServerTimeString(date);
    }

    public bool HasState(long id) => Store.Scalar("SELECT 1 FROM accounts WHERE id = $1 AND state IS NOT NULL", id) != null;

    /// The accounts of who plays now, as the last finished calls left them. Whoever takes one out has to save it, or it is read anew.
    const int MostKnown = 256;
    readonly Dictionary<long, StoredAccount> known = [];
    readonly List<StoredAccount> saved = [];

    public StoredAccount? LoadAccount(long id) =>
        Store.IsChanging && known.Remove(id, out var account) ? account
        : Store.Scalar("SELECT state FROM accounts WHERE id = $1", id) is byte[] state ? Json.Read<StoredAccount>(Unpack(state))
        : null;

    /// What was saved holds once the transaction does.
    void Settle(bool counts)
    {
        if (counts)
            foreach (var account in saved)
            {
                if (known.Count >= MostKnown)
                    known.Clear();
                known[account.id] = account;
            }
        saved.Clear();
    }

    /// Its state was changed in another way.
    public void Forget(long account)
    {
        known.Remove(account);
        saved.RemoveAll(a => a.id == account);
    }

    public void SaveAccount(StoredAccount account) =>
        Store.Change(() =>
        {
            saved.Add(account);
            account.rev++;
            return Store.Execute(
                "UPDATE accounts SET state = $2, name = $3 WHERE id = $1",
                account.id,
                Pack(Json.WriteBytes(account)),
                account.player.name
            );
        });

    static byte[] Pack(byte[] json)
    {
        using var memory = new MemoryStream();
        using (var packer = new BrotliStream(memory, CompressionLevel.Fastest))
            packer.Write(json);
        return memory.ToArray();
    }

    static byte[] Unpack(byte[] state)
    {
        using var json = new MemoryStream();
        using (var packer = new BrotliStream(new MemoryStream(state), CompressionMode.Decompress))
            packer.CopyTo(json);
        return json.ToArray();
    }

    public void Dispose()
    {
        Log.Dispose();
        Store.Dispose();
    }
}
