using System.Buffers;
using System.IO.Compression;
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Server.Accounts;
using Tarnwick.Server.Company;
using Tarnwick.Server.Guilds;

namespace Tarnwick.Server;

/// What all calls share.
public sealed class Services : IDisposable
{
    public Services(ServerOptions options)
    {
        Options = options;
        Directory.CreateDirectory(options.DataFolder);
        Keys = new(options.DataFolder);
        Store = new(Path.Combine(options.DataFolder, "accounts.db")) { BeforeCopy = ReadAll };
        Clock = new(Store, options.Machine);
        Faults = new();
        Log = new(options.DataFolder, Clock);
        World = new(options.ContentFolder);
        Revisions = new(Store, World);
        Turns = new(Store, Clock, World);
        // Read now: the company may be made while another thread holds the store and waits for the company.
        var founded = Founded();
        company = new(() => new(founded) { Settled = () => Guilds!.Settled() });
        boards = new(() => new(Store, Clock, World, company));
        (Guilds, Chat) = (new(this), new(this));
        PasswordTries = new(Clock);
        NewPlayers = new(Clock, Limits.NewPlayers, TimeSpan.FromDays(1));
        GuildLetters = new(Clock, Limits.GuildLetters, TimeSpan.FromHours(1));
        HouseLetters = new(Clock, Limits.HouseLetters, TimeSpan.FromHours(1));
        upkeep = new(this);
    }

    public ServerOptions Options { get; }
    public Keys Keys { get; }
    public Store Store { get; }
    public ServerClock Clock { get; }
    public Faults Faults { get; }
    public RequestLog Log { get; }
    public PublishedWorld World { get; }
    internal Revisions Revisions { get; }
    internal Turns Turns { get; }

    readonly Lazy<ReadersCompany> company;
    readonly Lazy<Boards> boards;

    /// The made-up readers; made when they are first needed.
    public ReadersCompany Company => company.Value;
    public Boards Boards => boards.Value;
    public GuildRegister Guilds { get; }
    public GuildChat Chat { get; }
    public PasswordTries PasswordTries { get; }

    /// By address.
    public Allowance NewPlayers { get; }

    /// By player.
    public Allowance GuildLetters { get; }

    /// By address.
    public Allowance HouseLetters { get; }
    readonly Upkeep upkeep;

    /// Loads what the first player would otherwise wait for.
    public void ReadAhead() =>
        Task.Run(() =>
        {
            _ = World.Catalogue;
            _ = Company;
            if (Store.Scalar("SELECT max(id) FROM accounts WHERE state IS NOT NULL") is long last)
                LoadAccount(last);
        });

    /// Endpoints in answers begin with it.
    public string Address { get; internal set; } = "";

    /// When this server was started for the first time.
    DateTime Founded()
    {
        var date = Store.GetSetting("founded") ?? TimeSyncManager.ToServerTimeString(Clock.Now.Ticks)!;
        // Written at each start, to notice at once if the folder can no longer be written.
        Store.SetSetting("founded", date);
        return TimeSyncManager.ParseServerTimeString(date);
    }

    public bool HasState(long id) => Store.Scalar("SELECT 1 FROM accounts WHERE id = $1 AND state IS NOT NULL", id) != null;

    /// What players are called until they choose a name depends on the language of whoever reads it.
    public string NameOf(long id, string language) =>
        Store.Scalar("SELECT name FROM accounts WHERE id = $1", id) is string { Length: > 0 } name
            ? name
            : ServerTexts.Get("PLAYER_SOMEBODY", language);

    readonly RecentAccounts recent = new();

    /// The caller has the account for itself, and must not touch it after saving it.
    public StoredAccount? LoadAccount(long id) =>
        Store.Scalar("SELECT state FROM accounts WHERE id = $1", id) is not byte[] state ? null
        : recent.Take(id, state) is { } known ? known
        : Read(id, state) is { } stored ? OlderAccounts.Renew(stored)
        : null;

    /// The store can be sound although the bytes of an account in it are damaged. Such an account goes on as it is in the copy.
    StoredAccount? Read(long id, byte[] state)
    {
        try
        {
            return Json.Read<StoredAccount>(Unpack(state));
        }
        catch (Exception error) when (IsDamage(error))
        {
            if (Store.StateInCopy(id) is not { } copy)
                throw;
            var account = Json.Read<StoredAccount>(Unpack(copy));
            Store.Execute("UPDATE accounts SET state = $2 WHERE id = $1 AND state = $3", id, copy, state);
            Console.Error.WriteLine($"Account {id} could not be read, and goes on as it is in the copy.");
            return account;
        }
    }

    static bool IsDamage(Exception error) => error is InvalidOperationException or InvalidDataException or JsonRecordException;

    /// Brings damaged accounts back from the last copy before the next one replaces it. Each is read on its own, so that no call has to wait.
    void ReadAll()
    {
        foreach (var row in Store.Rows("SELECT id FROM accounts"))
            try
            {
                if (row[0] is long id && Store.Scalar("SELECT state FROM accounts WHERE id = $1", id) is byte[] state)
                    Read(id, state);
            }
            catch (Exception error) when (IsDamage(error))
            {
                // The copy does not have it, or only damaged.
            }
    }

    public void SaveAccount(StoredAccount account)
    {
        account.rev++;
        var json = Json.WriteBytes(account);
        if (json.Length > Limits.Account)
            throw new Refusal("SERVICE_UNAVAILABLE", 507);
        var state = Pack(json);
        Store.Execute("UPDATE accounts SET state = $2, name = $3 WHERE id = $1", account.id, state, account.player.name);
        recent.Keep(account, state, json.Length);
    }

    static byte[] Pack(byte[] json)
    {
        var room = ArrayPool<byte>.Shared.Rent(BrotliEncoder.GetMaxCompressedLength(json.Length));
        try
        {
            return BrotliEncoder.TryCompress(json, room, out var length, quality: 0, window: 18)
                ? room[..length]
                : throw new InvalidOperationException("An account could not be packed");
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(room);
        }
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
        upkeep.Dispose();
        Log.Dispose();
        Store.Dispose();
    }
}
