namespace Quenvar.Lirra.Server;

/// <summary>
/// Gives the documents row ids. Without them the documents were part of their own keys, and each lookup read a dozen whole accounts.
/// </summary>
sealed class RowIDUpgrade() : StoreUpgrade(2)
{
    protected override void Apply(Database database) => database.Write("""
        alter table documents rename to former_documents;
        create table documents (kind text, id text, json blob not null, primary key (kind, id));
        insert into documents select kind, id, json from former_documents;
        drop table former_documents
        """);
}
