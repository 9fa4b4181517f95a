using Microsoft.Data.Sqlite;

namespace Tarnwick.Server;

/// Everything that must survive, in one SQLite file. A request is one transaction: it counts whole or not at all.
public sealed class Store : IDisposable
{
    readonly SqliteConnection connection;
    readonly Lock gate = new();
    readonly Dictionary<string, SqliteCommand> commands = [];
    SqliteTransaction? transaction;

    public Store(string path)
    {
        connection = new(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        connection.Open();
        Execute("PRAGMA journal_mode = WAL");
        Execute("PRAGMA synchronous = NORMAL");
        Execute(
            """
            CREATE TABLE IF NOT EXISTS settings (name TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS identities (id TEXT PRIMARY KEY, secret TEXT, providers TEXT NOT NULL DEFAULT '', account INTEGER) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS credentials (name TEXT PRIMARY KEY, identity TEXT NOT NULL) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS accounts (id INTEGER PRIMARY KEY AUTOINCREMENT, state BLOB, lock TEXT, name TEXT);
            CREATE TABLE IF NOT EXISTS answers (account INTEGER, request TEXT, status INTEGER, body BLOB, time INTEGER, PRIMARY KEY (account, request)) WITHOUT ROWID;
            CREATE INDEX IF NOT EXISTS answers_time ON answers (account, time);
            CREATE TABLE IF NOT EXISTS purchases (id TEXT PRIMARY KEY, account INTEGER NOT NULL, product TEXT NOT NULL, paid INTEGER NOT NULL, confirmed INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
            CREATE INDEX IF NOT EXISTS purchases_open ON purchases (account) WHERE confirmed = 0;
            CREATE TABLE IF NOT EXISTS deliveries (purchase TEXT PRIMARY KEY, account INTEGER NOT NULL, time INTEGER NOT NULL) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS files (name TEXT PRIMARY KEY, body BLOB, time INTEGER) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS scores (run INTEGER, player INTEGER, guild INTEGER, score INTEGER, rewarded INTEGER, PRIMARY KEY (run, player)) WITHOUT ROWID;
            CREATE TABLE IF NOT EXISTS online (player INTEGER PRIMARY KEY, time INTEGER);
            """
        );
    }

    /// Runs work as one transaction. An exception undoes all of it.
    public T Change<T>(Func<T> work)
    {
        lock (gate)
        {
            if (transaction != null)
                return work();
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

    /// The number of changed rows. Values only ever travel as parameters.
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
            foreach (var command in commands.Values)
                command.Dispose();
            connection.Dispose();
        }
    }
}
