using Microsoft.Data.Sqlite;
using Tarnwick.Engine;

namespace Tarnwick.Server;

/// Everything that must survive, in one SQLite file. Each call is one transaction.
/// A copy beside the file replaces it when it can no longer be read.
public sealed class Store : IDisposable
{
    /// Raise it whenever older programs would lose data of the new one: they refuse newer files.
    const long generation = 3;

    readonly SqliteConnection connection;
    readonly string path;
    readonly Lock gate = new();
    readonly Lock copying = new();
    readonly Dictionary<string, SqliteCommand> commands = [];
    SqliteTransaction? transaction;
    bool isRestored;

    public Store(string path)
    {
        this.path = path;
        // An empty file would count as a new store, whose end overwrites the copy.
        if (new FileInfo(path) is not { Exists: true, Length: > 0 } && File.Exists(CopyPath))
            Restore();
        connection = Open(path);
        if (!IsSound(connection))
        {
            connection.Dispose();
            Restore();
            connection = Open(path);
        }
        var written = (long)Scalar("PRAGMA user_version")!;
        if (written > generation)
        {
            connection.Dispose();
            throw new NewerStoreException(path);
        }
        Execute("PRAGMA journal_mode = WAL");
        Execute("PRAGMA synchronous = NORMAL");
        // With room for the accounts of some hundred players, SQLite rarely reads or moves a page twice.
        Execute("PRAGMA wal_autocheckpoint = 4000");
        Execute("PRAGMA cache_size = -16000");
        Change(CreateTables);
        if (written < generation)
            Execute($"PRAGMA user_version = {generation}");
        // Players of lost accounts may still have tokens for their numbers, so new accounts must get others.
        if (isRestored)
        {
            Execute(
                "INSERT INTO sqlite_sequence SELECT 'accounts', 0 WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'accounts')"
            );
            Execute("UPDATE sqlite_sequence SET seq = seq + 1000 + abs(random() % 1000000) WHERE name = 'accounts'");
        }
    }

    void CreateTables()
    {
        // Once each identity had one secret, and all passwords were hashed in as many rounds.
        var isOlder = Scalar("SELECT 1 FROM pragma_table_info('identities') WHERE name = 'secret'") != null;
        if (isOlder)
            Execute("ALTER TABLE passwords RENAME TO older_passwords");
        Execute(
            """
            CREATE TABLE IF NOT EXISTS settings (name TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS identities (id TEXT PRIMARY KEY, providers TEXT NOT NULL DEFAULT '', account INTEGER) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS credentials (name TEXT PRIMARY KEY, identity TEXT NOT NULL) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS secrets (identity TEXT, secret TEXT, time INTEGER, PRIMARY KEY (identity, secret)) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS passwords (name TEXT PRIMARY KEY, salt BLOB NOT NULL, hash BLOB NOT NULL, rounds INTEGER NOT NULL) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS accounts (id INTEGER PRIMARY KEY AUTOINCREMENT, state BLOB, lock TEXT, name TEXT);
            CREATE TABLE IF NOT EXISTS answers (account INTEGER, request TEXT, status INTEGER, body BLOB, time INTEGER, PRIMARY KEY (account, request)) WITHOUT ROWID;
            DROP INDEX IF EXISTS answers_time; -- Older programs have made it, and it costs more than it saves.
            CREATE TABLE IF NOT EXISTS purchases (id TEXT PRIMARY KEY, account INTEGER NOT NULL, product TEXT NOT NULL, paid INTEGER NOT NULL, confirmed INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
            CREATE INDEX IF NOT EXISTS purchases_open ON purchases (account) WHERE confirmed = 0;
            CREATE TABLE IF NOT EXISTS deliveries (purchase TEXT PRIMARY KEY, account INTEGER NOT NULL, time INTEGER NOT NULL) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS files (name TEXT PRIMARY KEY, body BLOB, time INTEGER) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS scores (run INTEGER, player INTEGER, guild INTEGER, score INTEGER, rewarded INTEGER, PRIMARY KEY (run, player)) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS online (player INTEGER PRIMARY KEY, time INTEGER);
            CREATE TABLE IF NOT EXISTS guilds (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT, announcement TEXT, icon TEXT, settings TEXT, founded INTEGER);
            CREATE TABLE IF NOT EXISTS guild_members (player INTEGER PRIMARY KEY, guild INTEGER, role INTEGER, since INTEGER);
            CREATE INDEX IF NOT EXISTS guild_members_guild ON guild_members (guild);
            CREATE TABLE IF NOT EXISTS guild_applications (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER UNIQUE, guild INTEGER, time INTEGER);
            CREATE TABLE IF NOT EXISTS guild_refused (guild INTEGER, player INTEGER, PRIMARY KEY (guild, player)) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS guild_cooldowns (player INTEGER PRIMARY KEY, until INTEGER);
            CREATE TABLE IF NOT EXISTS deletions (account INTEGER PRIMARY KEY, time INTEGER);
            CREATE TABLE IF NOT EXISTS chat_lines (id INTEGER PRIMARY KEY AUTOINCREMENT, guild INTEGER, author TEXT, text TEXT, content TEXT, nonce TEXT, time INTEGER);
            CREATE INDEX IF NOT EXISTS chat_lines_guild ON chat_lines (guild, time);
            CREATE INDEX IF NOT EXISTS chat_lines_author ON chat_lines (author, time);
            CREATE TABLE IF NOT EXISTS chat_reports (line TEXT, player INTEGER, time INTEGER, PRIMARY KEY (line, player)) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS chat_bans (player INTEGER PRIMARY KEY, until INTEGER);
            """
        );
        if (isOlder)
            Execute(
                """
                INSERT INTO secrets SELECT id, secret, 0 FROM identities;
                ALTER TABLE identities DROP COLUMN secret;
                INSERT INTO passwords SELECT name, substr(hash, 1, 16), substr(hash, 17), 100000 FROM older_passwords;
                DROP TABLE older_passwords;
                """
            );
    }

    string CopyPath => path + ".copy";

    static SqliteConnection Open(string path)
    {
        // Only the owner may read the file, which holds tokens and letters. SQLite gives its side files the same rights.
        if (!OperatingSystem.IsWindows())
        {
            if (!File.Exists(path))
                File.Create(path).Dispose();
            try
            {
                File.SetUnixFileMode(path, UnixFileMode.UserRead | UnixFileMode.UserWrite);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // Some file systems have no permissions.
            }
        }
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        // SQLite's own NOCASE only knows the letters of English.
        connection.CreateCollation("ANYCASE", StringComparer.OrdinalIgnoreCase.Compare);
        return connection;
    }

    static bool IsSound(SqliteConnection connection)
    {
        try
        {
            using var check = connection.CreateCommand();
            check.CommandText = "PRAGMA quick_check(1)";
            return check.ExecuteScalar() is "ok";
        }
        catch (SqliteException error) when (error.SqliteErrorCode is SQLitePCL.raw.SQLITE_NOTADB or SQLitePCL.raw.SQLITE_CORRUPT)
        {
            return false;
        }
    }

    /// Moves a damaged store aside instead of deleting it, and puts the copy in its place.
    void Restore()
    {
        var loss = new FileInfo(path) is { Exists: true, Length: > 0 }
            ? $"The accounts could not be read. What was left of them lies in \"{path}.damaged\"."
            : $"The file \"{path}\" with the accounts was missing or empty.";
        foreach (var end in (ReadOnlySpan<string>)["", "-wal", "-shm"])
            if (File.Exists(path + end))
                File.Move(path + end, $"{path}.damaged{end}", overwrite: true);
            else
                Aside.Put(path + end);
        isRestored = true;
        if (IsCopySound())
        {
            File.Copy(CopyPath, path);
            Console.Error.WriteLine($"{loss} They go on as they were on {File.GetLastWriteTime(CopyPath):yyyy-MM-dd HH:mm}.");
            return;
        }
        // The next copy must not overwrite what is left of this one.
        var rest = File.Exists(CopyPath) ? $"What was left of their copy lies in \"{Aside.Put(CopyPath)}\"" : "There is no copy of them";
        Console.Error.WriteLine($"{loss} {rest}: everybody begins anew.");
    }

    bool IsCopySound()
    {
        // An empty file would be a sound store without accounts.
        if (new FileInfo(CopyPath) is not { Exists: true, Length: > 0 })
            return false;
        using var copy = Open(CopyPath);
        return IsSound(copy);
    }

    /// The state of an account when the store was copied last.
    public byte[]? StateInCopy(long account)
    {
        if (!IsCopySound())
            return null;
        using var copy = Open(CopyPath);
        using var find = copy.CreateCommand();
        find.CommandText = "SELECT state FROM accounts WHERE id = $1";
        find.Parameters.AddWithValue("$1", account);
        return find.ExecuteScalar() as byte[];
    }

    /// Called while the last copy is still there.
    public Action? BeforeCopy { get; init; }

    /// Copies the store without keeping calls waiting. Only a complete copy of a sound store replaces the last one.
    public void Copy()
    {
        lock (copying)
            try
            {
                using var source = Open(path);
                if (!IsSound(source))
                    return;
                BeforeCopy?.Invoke();
                File.Delete(CopyPath + ".new");
                using (var copy = Open(CopyPath + ".new"))
                    source.BackupDatabase(copy);
                File.Move(CopyPath + ".new", CopyPath, overwrite: true);
            }
            catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
            {
                Console.Error.WriteLine($"The accounts could not be copied: {error.Message}");
            }
    }

    /// Runs work as one transaction, or as a part of the present one. An exception undoes all of it.
    public T Change<T>(Func<T> work)
    {
        lock (gate)
        {
            if (transaction != null)
                return ChangePart(work);
            transaction = connection.BeginTransaction();
            try
            {
                var result = work();
                transaction.Commit();
                return result;
            }
            catch
            {
                transaction.Rollback();
                throw;
            }
            finally
            {
                transaction.Dispose();
                transaction = null;
            }
        }
    }

    public void Change(Action work) =>
        Change(() =>
        {
            work();
            return true;
        });

    /// Whether a transaction is open. SQLite itself undoes it when the disk is full.
    public bool IsChanging => SQLitePCL.raw.sqlite3_get_autocommit(connection.Handle) == 0;

    /// Counts all rows that were ever written through this store.
    public int ChangedRows => SQLitePCL.raw.sqlite3_total_changes(connection.Handle);

    T ChangePart<T>(Func<T> work)
    {
        Execute("SAVEPOINT part");
        try
        {
            var result = work();
            Execute("RELEASE part");
            return result;
        }
        catch when (IsChanging)
        {
            Execute("ROLLBACK TO part");
            Execute("RELEASE part");
            throw;
        }
    }

    /// The number of changed rows. Pass values as parameters only.
    public int Execute(string sql, params ReadOnlySpan<object?> values)
    {
        lock (gate)
            return Command(sql, values).ExecuteNonQuery();
    }

    public object? Scalar(string sql, params ReadOnlySpan<object?> values)
    {
        lock (gate)
            return Command(sql, values).ExecuteScalar() is var value && value is DBNull ? null : value;
    }

    public List<object?[]> Rows(string sql, params ReadOnlySpan<object?> values)
    {
        lock (gate)
        {
            var rows = new List<object?[]>();
            using var reader = Command(sql, values).ExecuteReader();
            while (reader.Read())
            {
                var row = new object?[reader.FieldCount];
                for (var i = 0; i < row.Length; i++)
                    row[i] = reader.IsDBNull(i) ? null : reader.GetValue(i);
                rows.Add(row);
            }
            return rows;
        }
    }

    SqliteCommand Command(string sql, ReadOnlySpan<object?> values)
    {
        if (!commands.TryGetValue(sql, out var command))
        {
            command = connection.CreateCommand();
            command.CommandText = sql;
            for (var i = 0; i < values.Length; i++)
                command.Parameters.Add(new("$" + (i + 1), null));
            commands[sql] = command;
        }
        command.Transaction = transaction;
        for (var i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }

    public string? GetSetting(string name) => Scalar("SELECT value FROM settings WHERE name = $1", name) as string;

    public void SetSetting(string name, string? value) => Execute("INSERT OR REPLACE INTO settings VALUES ($1, $2)", name, value);

    public void Dispose()
    {
        lock (gate)
        {
            if (connection.State != System.Data.ConnectionState.Open)
                return;
            Copy();
            foreach (var command in commands.Values)
                command.Dispose();
            connection.Dispose();
        }
    }
}

/// A newer program has written the store. This one would lose what it does not know.
public sealed class NewerStoreException(string path) : Exception($"\"{path}\" was written by a newer version");
