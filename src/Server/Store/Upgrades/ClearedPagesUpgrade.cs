namespace Quenvar.Lirra.Server;

/// <summary>
/// Overwrites the free pages, on which earlier versions left former documents. <see cref="StorePages"/> would take them for current ones.
/// </summary>
sealed class ClearedPagesUpgrade() : StoreUpgrade(3)
{
    protected override void Apply(Database database) => database.Write("""
        create table filler (content blob);
        insert into filler select zeroblob(min(freelist_count * page_size, 500000000)) from pragma_freelist_count, pragma_page_size;
        drop table filler
        """);
}
