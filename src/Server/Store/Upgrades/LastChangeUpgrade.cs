namespace Quenvar.Lirra.Server;

/// <summary>A store that was last used on a day still to come goes on after that day. Only that day's date was known.</summary>
sealed class LastChangeUpgrade() : StoreUpgrade(4)
{
    protected override void Apply(Database database) => database.Write("""
        insert or ignore into documents
        select 'last_change', '', cast(json_object('time', strftime('%Y-%m-%dT%H:%M:%SZ', day, '+1 day')) as blob)
        from (select cast(json as text) ->> '$.day' day from documents where kind='residents_day')
        where day > strftime('%Y-%m-%dT%H:%M:%SZ')
        """);
}
